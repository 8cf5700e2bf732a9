export class IosNativeApi {}
