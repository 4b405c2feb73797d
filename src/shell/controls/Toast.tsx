import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useTopDialog } from './openDialogs'
import './controls.css'

type Message = { text: string; tone?: 'danger' }

/**
 * Shows a short message about the player's last action, which disappears by itself.
 *
 *   const [toast, showToast] = useToast('decks-toast')
 *   showToast('Deck equipped')
 *   showToast('Not enough coins', 'danger')
 *   return <>…{toast}</>
 */
export function useToast(
  testId?: string,
  durationMs = 2800,
): [toast: ReactNode, say: (text: string, tone?: 'danger') => void] {
  const [message, setMessage] = useState<Message | null>(null)
  const dialog = useTopDialog()
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const showToast = useCallback(
    (text: string, tone?: 'danger') => {
      clearTimeout(timer.current)
      setMessage({ text, tone })
      timer.current = setTimeout(() => setMessage(null), durationMs)
    },
    [durationMs],
  )
  useEffect(() => () => clearTimeout(timer.current), [])
  const toast =
    message &&
    createPortal(
      <div className="v-toast" role="status" data-tone={message.tone} data-testid={testId}>
        {message.text}
      </div>,
      dialog ?? document.body,
    )
  return [toast, showToast]
}
