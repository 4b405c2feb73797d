import { useEffect, useRef, useState } from 'react'
import { followMoves, goInHistory } from '../../shell/history/pageHistory'
import { addGuardEntry, isGuardEntry, isOnWayOut } from '../room/tableHistory'

/** The content of the page: still loading, the table with its own confirmation, or only a message. */
type Stage = 'opening' | 'table' | 'words'

/**
 * While the table loads, the cost of leaving is unknown. The first "back" is therefore only recorded, and the table
 * asks for confirmation once it is there; the second one leaves the page. Returns whether "back" was pressed.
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
