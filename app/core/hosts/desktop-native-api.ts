export class DesktopNativeApi {}
