import { useEffect, useSyncExternalStore } from 'react'
import { TABLE_PHASE } from '../../engine/view/tableView'

/** What the open table is doing. Read by components outside the table; null if no bidding or play is in progress. */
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

/** Publishes the phase of the open table for components outside it. Tables without a match pass null. */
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
