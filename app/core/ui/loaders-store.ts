export class LoadersStore {}
