import { useEffect } from 'react'

/** Elements that use the space bar themselves: input fields, dialogs, and anything focused by the keyboard. */
const SPACE_BAR_ELEMENTS =
  'input, textarea, select, [contenteditable], dialog, dialog *, :focus-visible:not([data-talk-button])'

const isKeyUsedElsewhere = ({ target }: KeyboardEvent) =>
  target instanceof Element && target.matches(SPACE_BAR_ELEMENTS)

/** Talks while the space bar is held, anywhere on the page. */
export function usePushToTalkKey(isOn: boolean, talk: (isTalking: boolean) => void): void {
  useEffect(() => {
    if (!isOn) return
    let isHeld = false
    const press = (event: KeyboardEvent) => {
      if (event.key !== ' ' || isKeyUsedElsewhere(event)) return
      // The space bar would also press the button that was clicked last.
      event.preventDefault()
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
    window.addEventListener('keydown', press)
    window.addEventListener('keyup', release)
    // If the window loses the focus, the page receives no `keyup`, and the microphone would stay open.
    window.addEventListener('blur', stopTalking)
    return () => {
      stopTalking()
      window.removeEventListener('keydown', press)
      window.removeEventListener('keyup', release)
      window.removeEventListener('blur', stopTalking)
    }
  }, [isOn, talk])
}
