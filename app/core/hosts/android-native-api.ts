export class AndroidNativeApi {}
