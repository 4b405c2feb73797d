import { useEffect } from 'react'

/** Elements that need the space bar themselves. */
const SPACE_BAR_ELEMENTS = 'input, textarea, select, [contenteditable], dialog, dialog *'
const NAVIGATION_KEYS = ['Tab', 'ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown']
const MODIFIER_KEYS = ['Shift', 'Control', 'Alt', 'Meta']

/**
 * Talks while the space bar is held, anywhere on the page. Only if the player has just moved to a button with the Tab or
 * arrow keys does the space bar press this button. It does not press a button that was clicked or that received the
 * focus from the page, for example after the chat was closed.
 */
export function usePushToTalkKey(isOn: boolean, talk: (isTalking: boolean) => void): void {
  useEffect(() => {
    if (!isOn) return
    let isHeld = false
    let hasNavigated = false
    const isUsedElsewhere = ({ target }: KeyboardEvent) =>
      target instanceof Element &&
      (target.matches(SPACE_BAR_ELEMENTS) ||
        (hasNavigated && target !== document.body && !target.matches('[data-talk-button]')))
    const press = (event: KeyboardEvent) => {
      if (event.key !== ' ') {
        if (!MODIFIER_KEYS.includes(event.key)) hasNavigated = NAVIGATION_KEYS.includes(event.key)
        return
      }
      if (isUsedElsewhere(event)) return
      // The space bar would also press the focused button or play the focused card.
      event.preventDefault()
      event.stopPropagation()
      if (event.repeat) return
      isHeld = true
      talk(true)
    }
    const stopTalking = () => {
      if (isHeld) talk(false)
      isHeld = false
    }
    const release = (event: KeyboardEvent) => {
      if (event.key !== ' ' || !isHeld) return
      event.preventDefault()
      stopTalking()
    }
    const markPointer = () => {
      hasNavigated = false
    }
    window.addEventListener('keydown', press, { capture: true })
    window.addEventListener('keyup', release)
    window.addEventListener('pointerdown', markPointer)
    // If the window loses the focus, the page receives no `keyup`, and the microphone would stay open.
    window.addEventListener('blur', stopTalking)
    return () => {
      stopTalking()
      window.removeEventListener('keydown', press, { capture: true })
      window.removeEventListener('keyup', release)
      window.removeEventListener('pointerdown', markPointer)
      window.removeEventListener('blur', stopTalking)
    }
  }, [isOn, talk])
}
