import { useCallback, useRef, useState } from 'react'
import { type NavigateFunction, useLocation, useNavigate } from 'react-router'
import * as v from 'valibot'
import { isRecord } from '../../shell/backend/backend'
import { canAddHistoryEntry } from '../../shell/history/canAddHistoryEntry'
import { addEntry, onBackOrForward } from '../../shell/history/pageHistory'
import { liveTablePath } from '../waitingRoom/tablePaths'

const GUARD_ENTRY_KEY = 'velmora-private-leave-guard'

/**
 * True if the current history entry is the guard entry, an additional entry for the table's page. "Back" removes only
 * the guard entry, so the page can ask for confirmation before the player leaves.
 */
export const isGuardEntry = () => isRecord(window.history.state) && window.history.state[GUARD_ENTRY_KEY] === true

let guardedPage: string | null = null

/** True if this page has had a guard entry. Without one, "back" leaves the page at once. */
export const hadGuardEntry = () => guardedPage === window.location.href

export function addGuardEntry(): void {
  const currentUrl = window.location.href
  const addAfterTouch = () => {
    if (window.location.href === currentUrl) addGuardEntry()
  }
  if (!isGuardEntry()) {
    if (!canAddHistoryEntry(addAfterTouch)) return
    try {
      addEntry({ [GUARD_ENTRY_KEY]: true })
    } catch {
      return
    }
  }
  guardedPage = currentUrl
}

/** Replaces the current page with the table, because "back" would otherwise return to a page that only redirects. */
export function goToLiveTable(navigate: NavigateFunction, roomId: string, state: unknown): void {
  navigate(liveTablePath(roomId), { replace: true, state })
  // The guard entry is added at once, because "back" can be pressed while the table's page is still loading.
  addGuardEntry()
}

let isLeaving = false

/**
 * True while the app removes the table's history entries. The handlers for "back" ignore the events that this causes.
 */
export const isLeavingTable = () => isLeaving

const entrySchema = v.object({
  /** The page from which the player opened the table. */
  cameFrom: v.fallback(v.optional(v.string()), undefined),
  /**
   * True if the page was opened automatically to join a rematch. The next table then replaces the page in the history.
   */
  isRematch: v.fallback(v.optional(v.boolean()), undefined),
})
/** The data that the browser's history stores with a table's page. */
export type TableEntry = v.InferOutput<typeof entrySchema>

export function readTableEntry(state: unknown): TableEntry {
  const { success, output } = v.safeParse(entrySchema, state)
  return success ? output : {}
}

/**
 * Returns a function that leaves a table for good. It removes the table's history entries, so that "back" leads to the
 * page before the table.
 */
export function useLeaveTable(): (to: string, options?: Pick<TableEntry, 'isRematch'>) => void {
  const navigate = useNavigate()
  const { cameFrom } = readTableEntry(useLocation().state)
  return useCallback(
    (to, { isRematch } = {}) => {
      const isPreviousPage = cameFrom === to
      const state: TableEntry | undefined = isRematch ? { cameFrom, isRematch } : undefined
      const replace = () => void navigate(to, { replace: true, state })
      const steps = Number(isGuardEntry()) + Number(isPreviousPage)
      if (steps === 0) {
        replace()
        return
      }
      if (isGuardEntry()) {
        isLeaving = true
        const stopListening = onBackOrForward(() => {
          stopListening()
          isLeaving = false
          if (!isPreviousPage) replace()
        })
      }
      void navigate(-steps)
    },
    [navigate, cameFrom],
  )
}

/**
 * Leaves a table after `giveUpSeat` has finished, which may take seconds. Further requests to leave are ignored. If the
 * player has pressed "back" in the meantime, the page stays where "back" has led.
 */
export function useLeaveTableOnce(giveUpSeat: () => Promise<void>) {
  const leaveTable = useLeaveTable()
  const [isLeaving, setIsLeaving] = useState(false)
  const hasStarted = useRef(false)
  async function leave(to: string): Promise<void> {
    if (hasStarted.current) return
    hasStarted.current = true
    setIsLeaving(true)
    const tableUrl = window.location.href
    await giveUpSeat()
    if (window.location.href === tableUrl) leaveTable(to)
  }
  return { isLeaving, leave }
}
