import { useEffect, useState } from 'react'
import { useTopDialog } from './openDialogs'

interface WhenNoDialogOptions {
  /** Time without an open dialog after which the content is shown. */
  waitMs?: number
  /** If true, the content may also be shown above an open dialog. */
  coversDialogs?: boolean
}

/**
 * Returns whether content that the player has not requested, such as a promotion, can be shown. The result becomes true
 * when no dialog is open, and then stays true while `isDue` is true.
 */
export function useWhenNoDialog(
  isDue: boolean,
  { waitMs = 600, coversDialogs = false }: WhenNoDialogOptions = {},
): boolean {
  const isBehindDialog = useTopDialog() !== null && !coversDialogs
  const [hasBegun, setBegun] = useState(false)
  useEffect(() => {
    if (!isDue) setBegun(false)
    if (!isDue || isBehindDialog) return
    const timer = setTimeout(() => setBegun(true), waitMs)
    return () => clearTimeout(timer)
  }, [isDue, isBehindDialog, waitMs])
  return isDue && hasBegun
}
