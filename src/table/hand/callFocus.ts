import { afterFrame } from '../../shell/hooks/afterFrame'

/** Until the first input, the player counts as a keyboard user. */
let playsByKey = true
let lastKeyAtMs = Number.NEGATIVE_INFINITY
/** The time at which the focus was moved while the player may have been about to press a key for another control. */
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

/** The elements in which the table expects input. The focus can move freely between them. */
const ASKING = '.pt-bid-panel, .pt-hand-fan, .zoze-hand'
/** Elements that keep the focus until the player has finished with them. */
const ENGAGING = 'form, fieldset, input, textarea, select, [contenteditable], dialog, [role="dialog"]'
const LOOK_AGAIN_MS = 250
/**
 * Players who tab through the other buttons are not interrupted. After this time without a key press, the focus can
 * move.
 */
const VISIT_OVER_MS = 1000
const REACTION_MS = 350

interface FocusCall {
  find: () => HTMLElement | null | undefined
  /** True for dialogs that cover the table. They take the focus even if the player uses a mouse or touch. */
  isModal?: boolean
}

function timeUntilFree(focused: Element | null, isModal: boolean): number {
  if (!focused || focused === document.body || focused.closest(ASKING)) return 0
  if (focused.closest(ENGAGING)) return LOOK_AGAIN_MS
  return isModal ? 0 : Math.max(0, lastKeyAtMs + VISIT_OVER_MS - performance.now())
}

/**
 * Moves the keyboard focus to the element that the player needs next, as soon as the current element does not need it
 * any more. Returns the function that cancels the request.
 */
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
    // The focused element may have been removed by the first half of a double key press.
    const nowMs = performance.now()
    const isPressing = nowMs - lastKeyAtMs < REACTION_MS
    if (isPressing || (focused && focused !== document.body)) takenAtMs = nowMs
  }
  // Focusing an element before the next frame would force an extra layout.
  let callOff = afterFrame(bring)
  return () => callOff()
}

/** True if the focus has just moved, so that a key press was probably meant for the previous element. */
export const isFocusJustTaken = () => performance.now() - takenAtMs < REACTION_MS
