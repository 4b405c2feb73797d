import { useEffect, useRef } from 'react'
import { PRIVATE_LEAVE_DIALOG_COPY } from '../../economy/rewards/leaveGuard'
import { isRecord } from '../../shell/backend/backend'
import { guardTable } from './leaveTable'

const MARK = 'velmora-private-leave-guard'

/** The entry that the back button takes away first, so that the page hears of it while it still stands. */
export const isGuardEntry = () => isRecord(window.history.state) && window.history.state[MARK] === true

export function addGuardEntry(): boolean {
  if (isGuardEntry()) return true
  try {
    // The router keeps its own notes there.
    window.history.pushState({ ...window.history.state, [MARK]: true }, '')
    return true
  } catch {
    return false
  }
}

/** While it is on, no way out of the page is taken without a question. */
export function useLeaveGuard(isOn: boolean, ask: (path?: string) => void): void {
  const latest = useRef({ isOn, ask })
  latest.current = { isOn, ask }

  useEffect(() => {
    if (!isOn) return
    const warn = (event: BeforeUnloadEvent) => {
      event.preventDefault()
      event.returnValue = PRIVATE_LEAVE_DIALOG_COPY.title
    }
    window.addEventListener('beforeunload', warn)
    const release = guardTable((path) => latest.current.ask(path))
    return () => {
      window.removeEventListener('beforeunload', warn)
      release()
    }
  }, [isOn])

  // The page adds it before the table is there.
  const hasEntry = useRef(isGuardEntry())
  useEffect(() => {
    if (isOn) hasEntry.current = addGuardEntry()
  }, [isOn])
  useEffect(() => {
    const here = window.location.href
    const handleBack = () => {
      if (!hasEntry.current || isGuardEntry() || window.location.href !== here) return
      if (latest.current.isOn) {
        addGuardEntry()
        latest.current.ask()
      } else {
        // Nobody is let down any more: the extra entry is passed over.
        window.history.back()
      }
    }
    window.addEventListener('popstate', handleBack)
    return () => window.removeEventListener('popstate', handleBack)
  }, [])
}
