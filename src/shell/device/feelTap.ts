import { getAudioPrefs } from '../audio/audioPrefs'

/** Whether a tap can be felt on this device at all. */
export const canVibrate = () =>
  typeof navigator !== 'undefined' &&
  typeof navigator.vibrate === 'function' &&
  window.matchMedia?.('(pointer: coarse)').matches === true

/** Lets a move be felt, for players who like that. */
export function feelTap(ms = 14) {
  if (canVibrate() && getAudioPrefs().hapticsOn) navigator.vibrate(ms)
}
