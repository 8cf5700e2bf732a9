/** Tells above the editor who else is editing the note. */
export const EditingNotification = () => null;
