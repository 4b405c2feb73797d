import { onPhoneBridge } from '../device/bridge'

/** How late a sound may come when the browser first has to wake its audio. */
const PATIENCE_MS = 250

let context: AudioContext | undefined

/** Browsers keep a page silent until it has been touched; the phone app allows sound at once. */
function maySound(): boolean {
  return navigator.userActivation?.hasBeenActive !== false || onPhoneBridge()
}

/** An iPhone lets audio begin only as the finger lifts, and stops it for a phone call. */
function wakeOnTouch(audio: AudioContext): void {
  const wake = () => {
    if (audio.state !== 'running') audio.resume().catch(() => {})
  }
  for (const touch of ['pointerup', 'click', 'keydown']) window.addEventListener(touch, wake, true)
}

/**
 * Hands over the page's one audio context: now, or as soon as the browser has woken it.
 * What would sound late is dropped, or a whole deal would burst out at the first tap. Throws when there is no audio.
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
