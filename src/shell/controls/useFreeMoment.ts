import { useEffect, useState } from 'react'
import { useTopDialog } from './openDialogs'

/** For what nobody has asked for: true once no dialog lies over the page, and from then on for as long as it is due. Nothing else may have come for `waitMs`. */
export function useFreeMoment(isDue: boolean, waitMs = 600): boolean {
  const isCovered = useTopDialog() !== null
  const [hasBegun, setBegun] = useState(false)
  useEffect(() => {
    if (!isDue) setBegun(false)
    if (!isDue || isCovered) return
    const timer = setTimeout(() => setBegun(true), waitMs)
    return () => clearTimeout(timer)
  }, [isDue, isCovered, waitMs])
  return isDue && hasBegun
}
