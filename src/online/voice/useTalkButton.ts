import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'

interface TalkButton {
  isReady: boolean
  isTransmitting: boolean
  talk: (isTalking: boolean) => void
  /** Starts the voice chat of a player who has not joined it yet. */
  onEnter: () => void
}

/**
 * Returns the handlers of the button that talks while it is held. Keyboards and screen readers cannot hold a button:
 * they press and release it in the same moment, before the browser runs any other code. Such a press switches the
 * microphone on or off.
 */
export function useTalkButton({ isReady, isTransmitting, talk, onEnter }: TalkButton) {
  const press = useRef<{ isHeld: boolean; wasTalking: boolean } | null>(null)
  // Without the button, the player could not switch the microphone off.
  useEffect(() => () => talk(false), [talk])
  return {
    onPointerDown({ currentTarget, pointerId }: PointerEvent<HTMLElement>) {
      if (!isReady) return
      const newPress = { isHeld: false, wasTalking: isTransmitting }
      press.current = newPress
      setTimeout(() => {
        newPress.isHeld = true
      })
      currentTarget.setPointerCapture(pointerId)
      talk(true)
    },
    onPointerUp: () => talk(false),
    onLostPointerCapture: () => talk(false),
    onContextMenu: (event: MouseEvent) => event.preventDefault(),
    onClick({ detail }: MouseEvent) {
      const lastPress = press.current
      press.current = null
      // Browsers allow audio only after a complete tap, so the voice chat starts on release.
      if (!isReady) onEnter()
      // Keyboards and some screen readers send no pointer events. `detail` is 0 for keyboards.
      else if (!lastPress || detail === 0) talk(!isTransmitting)
      else if (!lastPress.isHeld) talk(!lastPress.wasTalking)
    },
  }
}
