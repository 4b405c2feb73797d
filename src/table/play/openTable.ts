import { useEffect, useSyncExternalStore } from 'react'
import { TABLE_PHASE } from '../../engine/view/tableView'

/** What goes on at the table that is open, for those who speak about it from outside; null: nothing to speak about. */
export type TableBusiness = 'bidding' | 'playing' | null

const BUSINESS: Readonly<Partial<Record<TABLE_PHASE, TableBusiness>>> = {
  [TABLE_PHASE.FIRST_ASK_OPEN]: 'bidding',
  [TABLE_PHASE.FIRST_OUTBID]: 'bidding',
  [TABLE_PHASE.PLAYING]: 'playing',
  [TABLE_PHASE.TRICK_PAUSE]: 'playing',
}

let business: TableBusiness = null
const listeners = new Set<() => void>()

function announce(next: TableBusiness) {
  if (next === business) return
  business = next
  for (const listener of [...listeners]) listener()
}

/** A match tells what it has come to; other tables (null) tell nothing. */
export function useTableAnnounced(phase: TABLE_PHASE | null): void {
  useEffect(() => announce((phase && BUSINESS[phase]) ?? null), [phase])
  useEffect(() => () => announce(null), [])
}

export const useOpenTable = (): TableBusiness =>
  useSyncExternalStore(
    (listener) => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    () => business,
    () => null,
  )
