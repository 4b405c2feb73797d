import { onPhoneBridge } from '../device/bridge'

/** How late a sound may come when the browser first has to wake its audio. */
const PATIENCE_MS = 250
const RETRY_MS = 1000

let context: AudioContext | undefined
let waking: { since: number; awake: Promise<void> } | undefined

/** Browsers keep a page silent until it has been touched; the phone app allows sound at once. */
function maySound(): boolean {
  return navigator.userActivation?.hasBeenActive !== false || onPhoneBridge()
}

/**
 * Hands over the page's one audio context: now, or as soon as the browser has woken it.
 * What would sound late is dropped, or a whole deal would burst out at the first tap. Throws when there is no audio.
 */
export function withAudio(sound: (context: AudioContext) => void, patienceMs = PATIENCE_MS) {
  if (!maySound()) return
  context ??= new AudioContext()
  const audio = context
  if (audio.state === 'running') {
    sound(audio)
    return
  }
  const asked = performance.now()
  if (!waking || asked - waking.since > RETRY_MS) waking = { since: asked, awake: audio.resume() }
  waking.awake.then(
    () => performance.now() - asked <= patienceMs && sound(audio),
    () => {},
  )
}
