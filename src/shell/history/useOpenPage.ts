import { type NavigateOptions, useNavigate } from 'react-router'
import { confirmBeforeLeaving } from './leaveGuard'

/** Returns a function that opens a page for a press of the player. During a match, the table asks for confirmation. */
export function useOpenPage() {
  const navigate = useNavigate()
  return (path: string, options?: NavigateOptions) => {
    if (!confirmBeforeLeaving(path)) navigate(path, options)
  }
}
