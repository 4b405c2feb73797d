import { afterFrame } from '../../shell/hooks/afterFrame'

/** A player who has touched nothing yet may be one with a keyboard. */
let playsByKey = true
let lastKeyAtMs = Number.NEGATIVE_INFINITY
/** When a call last moved the focus while a press could still be meant for something else. */
let takenAtMs = Number.NEGATIVE_INFINITY
if (typeof window !== 'undefined') {
  const options = { capture: true, passive: true }
  window.addEventListener('pointerdown', () => (playsByKey = false), options)
  window.addEventListener(
    'keydown',
    () => {
      playsByKey = true
      lastKeyAtMs = performance.now()
    },
    options,
  )
}

/** Where the table asks: one question follows another there. */
const ASKING = '.pt-bid-panel, .pt-hand-fan, .zoze-hand'
/** What a player fills in or answers keeps the focus for as long as that takes. */
const ENGAGING = 'form, fieldset, input, textarea, select, [contenteditable], dialog, [role="dialog"]'
const LOOK_AGAIN_MS = 250
/** Nobody who is on the way to another button is stopped; without a key for so long, the visit is over. */
const VISIT_OVER_MS = 1000
const REACTION_MS = 350

interface FocusCall {
  find: () => HTMLElement | null | undefined
  /** The table waits for this alone, and covers what else there is on it. It calls whoever plays by touch, too. */
  isModal?: boolean
}

function timeUntilFree(focused: Element | null, isModal: boolean): number {
  if (!focused || focused === document.body || focused.closest(ASKING)) return 0
  if (focused.closest(ENGAGING)) return LOOK_AGAIN_MS
  return isModal ? 0 : Math.max(0, lastKeyAtMs + VISIT_OVER_MS - performance.now())
}

/** Brings the focus to what the table asks for, as soon as the player has it free, unless the answer is called before. */
export function callFocus({ find, isModal = false }: FocusCall): () => void {
  const bring = () => {
    if (!playsByKey && !isModal) return
    const called = find()
    const { activeElement: focused } = document
    if (!called || called.contains(focused)) return
    const waitMs = timeUntilFree(focused, isModal)
    if (waitMs > 0) {
      const timer = setTimeout(bring, waitMs)
      callOff = () => clearTimeout(timer)
      return
    }
    called.focus({ preventScroll: true })
    // What had the focus may have gone with the first half of a double press.
    const nowMs = performance.now()
    const isPressing = nowMs - lastKeyAtMs < REACTION_MS
    if (isPressing || (focused && focused !== document.body)) takenAtMs = nowMs
  }
  // Taking the focus before the frame is shown would have the browser lay the table out once more.
  let callOff = afterFrame(bring)
  return () => callOff()
}

/** Whoever presses a key now still means what had the focus before. */
export const isFocusJustTaken = () => performance.now() - takenAtMs < REACTION_MS
