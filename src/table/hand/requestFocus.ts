import { afterFrame } from '../../shell/hooks/afterFrame'

/**
 * True if the last input came from the keyboard. True before the first input as well, for players who only use a
 * keyboard.
 */
let isKeyboardPlayer = true
let lastKeyAtMs = Number.NEGATIVE_INFINITY
/**
 * The time when the table last moved the focus away from a control in use. Key presses right after it are ignored,
 * because they were probably meant for that control.
 */
let focusMovedAtMs = Number.NEGATIVE_INFINITY
if (typeof window !== 'undefined') {
  const options = { capture: true, passive: true }
  window.addEventListener('pointerdown', () => (isKeyboardPlayer = false), options)
  window.addEventListener(
    'keydown',
    () => {
      isKeyboardPlayer = true
      lastKeyAtMs = performance.now()
    },
    options,
  )
}

/** The areas in which the player bids and plays. The table may move the focus out of them at any time. */
const INPUT_AREAS = '.pt-bid-panel, .pt-hand-fan, .zoze-hand'
/** Forms and dialogs keep the focus until the player leaves them. */
const FOCUS_KEEPING_ELEMENTS = 'form, fieldset, input, textarea, select, [contenteditable], dialog, [role="dialog"]'
const FOCUS_RETRY_MS = 250
/**
 * After the last key press, a button outside the bid panel and the hand keeps the focus for this time, because the
 * player may still be moving from button to button.
 */
const KEY_NAVIGATION_PAUSE_MS = 1000
const IGNORED_KEYS_MS = 350

interface FocusRequest {
  find: () => HTMLElement | null | undefined
  /** True for dialogs that cover the table. They receive the focus even if the player uses a mouse or touch. */
  isModal?: boolean
}

function timeUntilFree(focusedElement: Element | null, isModal: boolean): number {
  if (!focusedElement || focusedElement === document.body || focusedElement.closest(INPUT_AREAS)) return 0
  if (focusedElement.closest(FOCUS_KEEPING_ELEMENTS)) return FOCUS_RETRY_MS
  return isModal ? 0 : Math.max(0, lastKeyAtMs + KEY_NAVIGATION_PAUSE_MS - performance.now())
}

/**
 * Moves the keyboard focus to the element that the player needs next. Waits while the player is still using the focused
 * element. Returns a function that cancels the move.
 */
export function requestFocus({ find, isModal = false }: FocusRequest): () => void {
  const tryToFocus = () => {
    if (!isKeyboardPlayer && !isModal) return
    const nextElement = find()
    const { activeElement: focusedElement } = document
    if (!nextElement || nextElement.contains(focusedElement)) return
    const waitMs = timeUntilFree(focusedElement, isModal)
    if (waitMs > 0) {
      const timer = setTimeout(tryToFocus, waitMs)
      cancelRequest = () => clearTimeout(timer)
      return
    }
    nextElement.focus({ preventScroll: true })
    // The next key press may be the second half of a double press, and meant for the previous element. It must not
    // activate the new one.
    const nowMs = performance.now()
    const isPressing = nowMs - lastKeyAtMs < IGNORED_KEYS_MS
    if (isPressing || (focusedElement && focusedElement !== document.body)) focusMovedAtMs = nowMs
  }
  // Waits for the next frame, because focusing an element earlier would force an extra layout.
  let cancelRequest = afterFrame(tryToFocus)
  return () => cancelRequest()
}

/** True if the focus has just moved, so that a key press was probably meant for the previous element. */
export const hasFocusJustMoved = () => performance.now() - focusMovedAtMs < IGNORED_KEYS_MS
