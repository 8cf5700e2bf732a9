export class OfflineNotesApi {}
