import { useEffect, useState } from 'react'
import { useClosesOnBack } from '../../shell/history/useClosesOnBack'

const OPEN_MS = 5000

/** The state of the tray with the reactions, which closes by itself after a while. */
export function useReactionTray() {
  const [isOpen, setOpen] = useState(false)
  useClosesOnBack(isOpen, () => setOpen(false))
  useEffect(() => {
    if (!isOpen) return
    const close = () => setOpen(false)
    const closeOnEscape = (event: KeyboardEvent) => event.key === 'Escape' && close()
    const timer = setTimeout(close, OPEN_MS)
    window.addEventListener('keydown', closeOnEscape)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('keydown', closeOnEscape)
    }
  }, [isOpen])
  return { isOpen, toggle: () => setOpen(!isOpen), close: () => setOpen(false) }
}
