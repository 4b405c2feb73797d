import { afterFrame } from '../../shell/hooks/afterFrame'

/**
 * True if the last input came from the keyboard. True before the first input as well, for players who only use a
 * keyboard.
 */
let playsByKey = true
let lastKeyAtMs = Number.NEGATIVE_INFINITY
/** The time of the last focus change that could redirect a key press meant for another control. */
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

/** The bid panel and the hand. The table may move the focus from one of them to the other at any time. */
const ASKING = '.pt-bid-panel, .pt-hand-fan, .zoze-hand'
/** Forms and dialogs. They keep the focus until the player leaves them. */
const ENGAGING = 'form, fieldset, input, textarea, select, [contenteditable], dialog, [role="dialog"]'
const LOOK_AGAIN_MS = 250
/**
 * Players can tab through the table's other buttons. The focus is taken from these only after this time without a key
 * press.
 */
const VISIT_OVER_MS = 1000
const REACTION_MS = 350

interface FocusCall {
  find: () => HTMLElement | null | undefined
  /** True for dialogs that cover the table. They receive the focus even if the player uses a mouse or touch. */
  isModal?: boolean
}

function timeUntilFree(focused: Element | null, isModal: boolean): number {
  if (!focused || focused === document.body || focused.closest(ASKING)) return 0
  if (focused.closest(ENGAGING)) return LOOK_AGAIN_MS
  return isModal ? 0 : Math.max(0, lastKeyAtMs + VISIT_OVER_MS - performance.now())
}

/**
 * Moves the keyboard focus to the element that the player needs next. Waits while the player is still using the focused
 * element. Returns a function that cancels the move.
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
    // After a double key press, the first press may have removed the focused element. The second press must not
    // activate the newly focused one.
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
