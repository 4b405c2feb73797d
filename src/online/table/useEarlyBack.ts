import { useEffect, useRef, useState } from 'react'
import { followMoves, goInHistory } from '../../shell/history/pageHistory'
import { addGuardEntry, isGuardEntry, isOnWayOut } from '../room/tableHistory'

/** What stands on the page: nothing yet, the table with its own question, or only words. */
type Stage = 'opening' | 'table' | 'words'

/**
 * Until the table is there, nobody can say what leaving it costs. So the first "back" is only noted, for the table to
 * ask about; the second one leaves. Answers whether it was pressed.
 */
export function useEarlyBack(stage: Stage): boolean {
  const [isPressed, setPressed] = useState(false)
  const latest = useRef(stage)
  latest.current = stage

  const isOpening = stage === 'opening'
  useEffect(() => {
    if (isOpening) addGuardEntry()
  }, [isOpening])
  useEffect(() => {
    const here = window.location.href
    const handleBack = () => {
      if (isOnWayOut() || latest.current === 'table' || isGuardEntry() || window.location.href !== here) return
      if (latest.current === 'opening') setPressed(true)
      else goInHistory(-1)
    }
    return followMoves(handleBack)
  }, [])
  return isPressed
}
