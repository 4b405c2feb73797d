import { useEffect } from 'react'

let runningCount = 0

/** Whether a match is running on this page. A reload would end a match on this device, and interrupt an online one. */
export const hasRunningMatch = () => runningCount > 0

export function useRunningMatch(isRunning: boolean): void {
  useEffect(() => {
    if (!isRunning) return
    runningCount++
    return () => {
      runningCount--
    }
  }, [isRunning])
}
