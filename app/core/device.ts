const { userAgent = '', platform = '', maxTouchPoints = 0 } = globalThis.navigator ?? {};

/** iOS leaves the volume to the buttons of the device: a page's setting is ignored. */
function ignoresVolume() {
  try {
    const sound = new Audio();
    sound.volume = 0.5;
    return sound.volume === 1;
  } catch {
    return false;
  }
}

export const IS_TOUCH_DEVICE = maxTouchPoints > 0;
// An iPad presents itself as a Mac; no Mac has a touch screen.
export const IS_IOS = /iPad|iPhone|iPod/.test(platform) || (platform === 'MacIntel' && maxTouchPoints > 1) || ignoresVolume();
export const IS_ANDROID = /Android/.test(userAgent);
export const IS_SAFARI = /^((?!chrome|android).)*safari/i.test(userAgent);
export const IS_MAC = platform.includes('Mac');
export const IS_MOBILE = IS_IOS || /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i.test(userAgent);
