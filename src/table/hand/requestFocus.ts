import { afterFrame } from '../../shell/hooks/afterFrame'

let lastInputAtMs = Number.NEGATIVE_INFINITY
/**
 * How the player has used the page last; null before the first input. Screen readers press buttons like a mouse, so the
 * table moves the focus of all players, and only hides it from those who do not use the keyboard.
 */
let lastInput: 'pointer' | 'key' | null = null
/**
 * The time when the table last moved the focus away from a control in use. Key presses right after it are ignored,
 * because they were probably meant for that control.
 */
let focusMovedAtMs = Number.NEGATIVE_INFINITY
let lastFocusedElement: Element | null = null
if (typeof window !== 'undefined') {
  const options = { capture: true, passive: true }
  const markInput = (input: typeof lastInput) => {
    lastInput = input
    lastInputAtMs = performance.now()
  }
  window.addEventListener('pointerdown', () => markInput('pointer'), options)
  // Players who use the mouse press the space bar, too: it switches the microphone on.
  window.addEventListener('keydown', ({ key }) => markInput(key === ' ' ? lastInput : 'key'), options)
  window.addEventListener(
    'focusin',
    ({ target }) => {
      lastFocusedElement = target instanceof Element ? target : null
    },
    options,
  )
}

/** The areas in which the player bids and plays. The table may move the focus out of them at any time. */
const INPUT_AREAS = '.pt-bid-panel, .pt-hand-fan, .zoze-hand'
/** Forms and dialogs keep the focus until the player leaves them. */
const FOCUS_KEEPING_ELEMENTS =
  'form, fieldset, input, textarea, select, [contenteditable], dialog, [role="dialog"], [role="menu"]'
const FOCUS_RETRY_MS = 250
/**
 * After the last key press or click, a button outside the bid panel and the hand keeps the focus for this time, because
 * the player may still be moving from button to button.
 */
const NAVIGATION_PAUSE_MS = 1000
const IGNORED_KEYS_MS = 350

interface FocusRequest {
  find: () => HTMLElement | null | undefined
  /** True for dialogs that cover the table. They receive the focus at once. */
  isModal?: boolean
}

/** True if no control has the focus. When a page opens, its heading has it; between two deals, `FocusAnchor` has it. */
export function isFocusFree(): boolean {
  const { activeElement } = document
  return !activeElement || activeElement.matches('body, h1, [data-focus-anchor]')
}

function timeUntilFree(focusedElement: Element | null, isModal: boolean): number {
  if (!focusedElement || isFocusFree() || focusedElement.closest(INPUT_AREAS)) return 0
  if (focusedElement.closest(FOCUS_KEEPING_ELEMENTS)) return FOCUS_RETRY_MS
  return isModal ? 0 : Math.max(0, lastInputAtMs + NAVIGATION_PAUSE_MS - performance.now())
}

/** Moves the focus to an element. By default, the browser hides it from players who use the mouse or the screen. */
export function moveFocus(element: HTMLElement, isHidden = lastInput === 'pointer'): void {
  element.focus({ preventScroll: true, ...(isHidden && { focusVisible: false }) })
}

/**
 * Moves the focus to the element that the player needs next. Waits while the player is still using the focused element.
 * Returns a function that cancels the move.
 */
export function requestFocus({ find, isModal = false }: FocusRequest): () => void {
  const tryToFocus = () => {
    const nextElement = find()
    const { activeElement: focusedElement } = document
    if (!nextElement || nextElement.contains(focusedElement)) return
    const waitMs = timeUntilFree(focusedElement, isModal)
    if (waitMs > 0) {
      const timer = setTimeout(tryToFocus, waitMs)
      cancelRequest = () => clearTimeout(timer)
      return
    }
    const wasFree = isFocusFree()
    moveFocus(nextElement)
    // The next key press may be the second half of a double press, and meant for the previous element. It must not
    // activate the new one.
    const nowMs = performance.now()
    const isPressing = nowMs - lastInputAtMs < IGNORED_KEYS_MS
    if (isPressing || !wasFree) focusMovedAtMs = nowMs
  }
  // Waits for the next frame, because focusing an element earlier would force an extra layout.
  let cancelRequest = afterFrame(tryToFocus)
  return () => cancelRequest()
}

/**
 * True if the focused element was removed from the page or disabled. Forms, such as the chat while the page reconnects,
 * are disabled only for a moment, and must not lose the next key presses to the table.
 */
export function isFocusLost(): boolean {
  const { activeElement } = document
  // Browsers take the focus from a disabled element only when they render the page.
  const isDisabled = activeElement?.matches(':disabled') && !activeElement.closest(FOCUS_KEEPING_ELEMENTS)
  return isDisabled || (activeElement === document.body && lastFocusedElement?.isConnected === false)
}

/** Moves a lost focus to the page's heading. Otherwise, screen readers would start again at the top of the page. */
export function focusHeadingIfLost(): void {
  const heading = isFocusLost() && document.querySelector<HTMLElement>('h1')
  if (!heading) return
  heading.tabIndex = -1
  moveFocus(heading)
}

export const isKeyboardInUse = () => lastInput === 'key'

/** True if the focus has just moved, so that a key press was probably meant for the previous element. */
export const hasFocusJustMoved = () => performance.now() - focusMovedAtMs < IGNORED_KEYS_MS

/**
 * True if a pressed key should not play the focused card: the focus has just moved there, or the player uses the mouse
 * and does not see where the focus is.
 */
export const isKeyMeantElsewhere = (key: string) => hasFocusJustMoved() || (key === ' ' && lastInput === 'pointer')
