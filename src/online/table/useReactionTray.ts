import { useEffect, useState } from 'react'
import { useClosesOnBack } from '../../shell/history/useClosesOnBack'

const OPEN_MS = 5000

/** The state of the tray with the reactions. It closes by itself once the player has not moved through it for a while. */
export function useReactionTray() {
  const [isOpen, setOpen] = useState(false)
  useClosesOnBack(isOpen, () => setOpen(false))
  useEffect(() => {
    if (!isOpen) return
    const close = () => setOpen(false)
    const closeOnEscape = (event: KeyboardEvent) => event.key === 'Escape' && close()
    let timer = setTimeout(close, OPEN_MS)
    const closeLater = ({ target }: FocusEvent) => {
      if (!(target instanceof Element && target.closest('[role="menu"]'))) return
      clearTimeout(timer)
      timer = setTimeout(close, OPEN_MS)
    }
    window.addEventListener('keydown', closeOnEscape)
    window.addEventListener('focusin', closeLater)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('keydown', closeOnEscape)
      window.removeEventListener('focusin', closeLater)
    }
  }, [isOpen])
  return { isOpen, toggle: () => setOpen(!isOpen), close: () => setOpen(false) }
}
