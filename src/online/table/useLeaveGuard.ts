import { useEffect, useRef } from 'react'
import { PRIVATE_LEAVE_DIALOG_COPY } from '../../economy/rewards/leaveGuard'
import { followMoves, goInHistory } from '../../shell/history/pageHistory'
import { addGuardEntry, hadGuardEntry, isGuardEntry, isOnWayOut } from '../room/tableHistory'
import { guardTable } from './leaveTable'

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
  const hadEntry = useRef(isGuardEntry())
  useEffect(() => {
    if (isOn) addGuardEntry()
  }, [isOn])
  useEffect(() => {
    const here = window.location.href
    const handleBack = () => {
      if (isOnWayOut() || !(hadEntry.current || hadGuardEntry()) || isGuardEntry() || window.location.href !== here)
        return
      if (latest.current.isOn) {
        addGuardEntry()
        latest.current.ask()
      } else {
        // Nobody is let down any more: the extra entry is passed over.
        goInHistory(-1)
      }
    }
    return followMoves(handleBack)
  }, [])
}
