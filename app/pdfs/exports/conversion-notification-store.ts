export class ConversionNotificationStore {}
