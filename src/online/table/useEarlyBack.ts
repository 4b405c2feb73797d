import { useEffect, useRef, useState } from 'react'
import { followMoves, goInHistory } from '../../shell/history/pageHistory'
import { addGuardEntry, isGuardEntry, isOnWayOut } from '../room/tableHistory'

/** The content of the page: still loading, the table with its own confirmation, or only a message. */
type Stage = 'opening' | 'table' | 'words'

/**
 * Returns true if "back" was pressed while the table was loading. The cost of leaving is unknown at that time, so the
 * first "back" does not leave the page, and the table asks for confirmation once it has loaded. A second "back" leaves
 * the page.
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
