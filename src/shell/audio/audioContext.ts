import { isPhoneApp } from '../device/bridge'

/** Maximum time that a sound waits for the browser to resume audio. After this time the sound is skipped. */
const TIMEOUT_MS = 250

let context: AudioContext | undefined

/** Browsers block sound until the player has touched the page. The phone app allows sound immediately. */
function isAudioAllowed(): boolean {
  return navigator.userActivation?.hasBeenActive !== false || isPhoneApp()
}

/** Resumes audio at the next touch. iPhones suspend it during a phone call, and let it start only when a touch ends. */
function resumeOnTouch(audio: AudioContext): void {
  const resumeAudio = () => {
    if (audio.state !== 'running') audio.resume().catch(() => {})
  }
  for (const touch of ['pointerup', 'click', 'keydown']) window.addEventListener(touch, resumeAudio, true)
}

/**
 * Calls `sound` with the page's audio context as soon as the browser allows audio. If that takes longer than
 * `timeoutMs`, the sound is skipped, so that old sounds do not all play at the player's first touch. Throws if the
 * device has no audio.
 */
export function withAudio(sound: (context: AudioContext) => void, timeoutMs = TIMEOUT_MS) {
  if (!isAudioAllowed()) return
  if (!context) {
    context = new AudioContext()
    resumeOnTouch(context)
  }
  const audio = context
  if (audio.state === 'running') {
    sound(audio)
    return
  }
  const requestedAt = performance.now()
  audio.resume().then(
    () => performance.now() - requestedAt <= timeoutMs && sound(audio),
    () => {},
  )
}
