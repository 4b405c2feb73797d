import { getAudioPrefs } from '../audio/audioPrefs'

/** Whether the device can vibrate. */
export const canVibrate = () =>
  typeof navigator !== 'undefined' &&
  typeof navigator.vibrate === 'function' &&
  window.matchMedia?.('(pointer: coarse)').matches === true

/** Vibrates briefly, unless the player has turned vibration off. */
export function vibrateOnTap(ms = 14) {
  if (canVibrate() && getAudioPrefs().hapticsOn) navigator.vibrate(ms)
}
