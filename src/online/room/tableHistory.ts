import { useCallback } from 'react'
import { type NavigateFunction, useLocation, useNavigate } from 'react-router'
import * as v from 'valibot'
import { isRecord } from '../../shell/backend/backend'
import { backStopsAtEntry } from '../../shell/history/backStops'
import { addEntry, followMoves } from '../../shell/history/pageHistory'
import { liveTablePath } from '../waitingRoom/tablePaths'

const MARK = 'velmora-private-leave-guard'

/** The entry that the back button takes away first, so that the page hears of it while it still stands. */
export const isGuardEntry = () => isRecord(window.history.state) && window.history.state[MARK] === true

let guardedPage: string | null = null

/** Whether this page has had one: without it, "back" leads away at once. */
export const hadGuardEntry = () => guardedPage === window.location.href

export function addGuardEntry(): void {
  const here = window.location.href
  const addLate = () => {
    if (window.location.href === here) addGuardEntry()
  }
  if (!isGuardEntry()) {
    if (!backStopsAtEntry(addLate)) return
    try {
      addEntry({ [MARK]: true })
    } catch {
      return
    }
  }
  guardedPage = here
}

/** Puts the table in place of this page, which would only lead on again on the way back. */
export function goToLiveTable(navigate: NavigateFunction, roomId: string, state: unknown): void {
  navigate(liveTablePath(roomId), { replace: true, state })
  // The entry comes at once: "back" may be pressed while the table's page is still loading.
  addGuardEntry()
}

let isGoing = false

/** The player is on the way out: "back" was not pressed, whatever the browser says. */
export const isOnWayOut = () => isGoing

const entrySchema = v.object({
  /** The page below it. */
  cameFrom: v.fallback(v.optional(v.string()), undefined),
  /** It only leads on to the next table, which takes its place. */
  leadsOn: v.fallback(v.optional(v.boolean()), undefined),
})
/** What the history keeps with a table's page. */
export type TableEntry = v.InferOutput<typeof entrySchema>

export function readTableEntry(state: unknown): TableEntry {
  const { success, output } = v.safeParse(entrySchema, state)
  return success ? output : {}
}

/**
 * Leads away from a table for good. None of its entries stays, so "back" leads to where the player was before it, and
 * never twice to the same page.
 */
export function useWayOut(): (to: string, options?: Pick<TableEntry, 'leadsOn'>) => void {
  const navigate = useNavigate()
  const { cameFrom } = readTableEntry(useLocation().state)
  return useCallback(
    (to, { leadsOn } = {}) => {
      const isBelow = cameFrom === to
      const state: TableEntry | undefined = leadsOn ? { cameFrom, leadsOn } : undefined
      const replace = () => void navigate(to, { replace: true, state })
      const steps = Number(isGuardEntry()) + Number(isBelow)
      if (steps === 0) {
        replace()
        return
      }
      if (isGuardEntry()) {
        isGoing = true
        const arrived = followMoves(() => {
          arrived()
          isGoing = false
          if (!isBelow) replace()
        })
      }
      void navigate(-steps)
    },
    [navigate, cameFrom],
  )
}
