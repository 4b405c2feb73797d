import { useEffect } from 'react'

/** Elements that use the space bar themselves: input fields, dialogs, and anything focused by the keyboard. */
const TAKEN = 'input, textarea, select, [contenteditable], dialog, dialog *, :focus-visible:not([data-talk-button])'

const isTaken = ({ target }: KeyboardEvent) => target instanceof Element && target.matches(TAKEN)

/** Talks while the space bar is held, anywhere on the page. */
export function useTalkKey(isOn: boolean, talk: (isTalking: boolean) => void): void {
  useEffect(() => {
    if (!isOn) return
    let isHeld = false
    const press = (event: KeyboardEvent) => {
      if (event.key !== ' ' || isTaken(event)) return
      // The space bar would also press the button that was clicked last.
      event.preventDefault()
      if (event.repeat) return
      isHeld = true
      talk(true)
    }
    const letGo = () => {
      if (isHeld) talk(false)
      isHeld = false
    }
    const release = (event: KeyboardEvent) => {
      if (event.key !== ' ' || !isHeld) return
      event.preventDefault()
      letGo()
    }
    window.addEventListener('keydown', press)
    window.addEventListener('keyup', release)
    // If the window loses the focus, the page receives no `keyup`, and the microphone would stay open.
    window.addEventListener('blur', letGo)
    return () => {
      letGo()
      window.removeEventListener('keydown', press)
      window.removeEventListener('keyup', release)
      window.removeEventListener('blur', letGo)
    }
  }, [isOn, talk])
}
