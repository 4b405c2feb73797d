import { useEffect, useRef } from 'react'
import { setLeaveGuard } from '../../shell/history/leaveGuard'
import { goInHistory, onBackOrForward } from '../../shell/history/pageHistory'
import { addGuardEntry, hadGuardEntry, isGuardEntry, isLeavingTable } from '../room/tableHistory'

/** While `isOn` is true, every attempt to leave the page asks for confirmation first. */
export function useLeaveGuard(isOn: boolean, confirmLeaving: (path?: string) => void): void {
  const latest = useRef({ isOn, confirmLeaving })
  latest.current = { isOn, confirmLeaving }

  useEffect(() => {
    if (!isOn) return
    return setLeaveGuard((path) => latest.current.confirmLeaving(path))
  }, [isOn])

  // The guard entry in the history intercepts "back". It may exist already, because the page can add it while loading.
  const hadEntry = useRef(isGuardEntry())
  useEffect(() => {
    if (isOn) addGuardEntry()
  }, [isOn])
  useEffect(() => {
    const currentUrl = window.location.href
    const handleBack = () => {
      if (
        isLeavingTable() ||
        !(hadEntry.current || hadGuardEntry()) ||
        isGuardEntry() ||
        window.location.href !== currentUrl
      )
        return
      if (latest.current.isOn) {
        addGuardEntry()
        latest.current.confirmLeaving()
      } else {
        // This "back" has removed only the guard entry. No confirmation is needed, so another step leaves the page.
        goInHistory(-1)
      }
    }
    return onBackOrForward(handleBack)
  }, [])
}
