import type { KeyboardEvent } from 'react'

/** Makes an element clickable that cannot be a button: `<article {...pressableProps(open)}>`. */
export const pressableProps = (onPress: () => void) => ({
  role: 'button',
  tabIndex: 0,
  onClick: onPress,
  onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter' && event.key !== ' ') return
    event.preventDefault()
    // Holding a key down counts as one press.
    if (!event.repeat) onPress()
  },
})
