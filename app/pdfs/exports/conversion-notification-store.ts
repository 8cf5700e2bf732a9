/** The toasts of exports. No page can start one yet. */
export class ConversionNotificationStore {
  changeNotificationStatus(_entry: object): void {}
}
