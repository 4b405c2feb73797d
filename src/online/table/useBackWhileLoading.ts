import { useEffect, useRef, useState } from 'react'
import { goInHistory, onBackOrForward } from '../../shell/history/pageHistory'
import { addGuardEntry, isGuardEntry, isLeavingTable } from '../room/tableHistory'

/**
 * What the page shows: a loading screen, the table, or only a message. The table has its own confirmation for leaving.
 */
type PageContent = 'opening' | 'table' | 'message'

/**
 * Returns true if "back" was pressed while the table was loading. The cost of leaving is unknown at that time, so the
 * first "back" does not leave the page, and the table asks for confirmation once it has loaded. A second "back" leaves
 * the page.
 */
export function useBackWhileLoading(content: PageContent): boolean {
  const [isPressed, setPressed] = useState(false)
  const latest = useRef(content)
  latest.current = content

  const isOpening = content === 'opening'
  useEffect(() => {
    if (isOpening) addGuardEntry()
  }, [isOpening])
  useEffect(() => {
    const currentUrl = window.location.href
    const handleBack = () => {
      if (isLeavingTable() || latest.current === 'table' || isGuardEntry() || window.location.href !== currentUrl)
        return
      if (latest.current === 'opening') setPressed(true)
      else goInHistory(-1)
    }
    return onBackOrForward(handleBack)
  }, [])
  return isPressed
}
