import type { KeyboardEvent } from 'react'

/** Makes a button of an element that cannot be one: `<article {...pressable(open)}>`. */
export const pressable = (onPress: () => void) => ({
  role: 'button',
  tabIndex: 0,
  onClick: onPress,
  onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter' && event.key !== ' ') return
    event.preventDefault()
    // A key that is held down is one press.
    if (!event.repeat) onPress()
  },
})
