/** A note's revisions, and what each one changed. */
export const HistoryPage = () => null;
