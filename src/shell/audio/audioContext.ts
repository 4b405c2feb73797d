import { onPhoneBridge } from '../device/bridge'

/** Longest delay of a sound while the browser resumes its audio. Later sounds are skipped. */
const PATIENCE_MS = 250

let context: AudioContext | undefined

/** Browsers block sound until the player has touched the page. The phone app allows sound immediately. */
function maySound(): boolean {
  return navigator.userActivation?.hasBeenActive !== false || onPhoneBridge()
}

/** iPhones allow audio to start only when a touch ends, and suspend it during a phone call. */
function wakeOnTouch(audio: AudioContext): void {
  const wake = () => {
    if (audio.state !== 'running') audio.resume().catch(() => {})
  }
  for (const touch of ['pointerup', 'click', 'keydown']) window.addEventListener(touch, wake, true)
}

/**
 * Calls `sound` with the page's audio context, as soon as the browser has resumed it. Sounds that would be too late are
 * skipped. Otherwise all sounds of a deal would play at once after the player's first touch. Throws if the device has
 * no audio.
 */
export function withAudio(sound: (context: AudioContext) => void, patienceMs = PATIENCE_MS) {
  if (!maySound()) return
  if (!context) {
    context = new AudioContext()
    wakeOnTouch(context)
  }
  const audio = context
  if (audio.state === 'running') {
    sound(audio)
    return
  }
  const asked = performance.now()
  audio.resume().then(
    () => performance.now() - asked <= patienceMs && sound(audio),
    () => {},
  )
}
