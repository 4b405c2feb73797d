import { useEffect, useState } from 'react'
import { useTopDialog } from './openDialogs'

interface FreeMomentOptions {
  /** So long nothing else may have come. */
  waitMs?: number
  /** It may lie over a dialog that stays open. */
  coversDialogs?: boolean
}

/** For what nobody has asked for: true once no dialog lies over the page, and from then on for as long as it is due. */
export function useFreeMoment(
  isDue: boolean,
  { waitMs = 600, coversDialogs = false }: FreeMomentOptions = {},
): boolean {
  const isCovered = useTopDialog() !== null && !coversDialogs
  const [hasBegun, setBegun] = useState(false)
  useEffect(() => {
    if (!isDue) setBegun(false)
    if (!isDue || isCovered) return
    const timer = setTimeout(() => setBegun(true), waitMs)
    return () => clearTimeout(timer)
  }, [isDue, isCovered, waitMs])
  return isDue && hasBegun
}
