import { useEffect, useSyncExternalStore } from 'react'
import { TABLE_PHASE } from '../../engine/view/tableView'

/** What the open table is doing. Read by components outside the table; null if no bidding or play is in progress. */
export type TableActivity = 'bidding' | 'playing' | null

const ACTIVITY_OF_PHASE: Readonly<Partial<Record<TABLE_PHASE, TableActivity>>> = {
  [TABLE_PHASE.FIRST_ASK_OPEN]: 'bidding',
  [TABLE_PHASE.FIRST_OUTBID]: 'bidding',
  [TABLE_PHASE.PLAYING]: 'playing',
  [TABLE_PHASE.TRICK_PAUSE]: 'playing',
}

let currentActivity: TableActivity = null
const listeners = new Set<() => void>()

function publishActivity(next: TableActivity) {
  if (next === currentActivity) return
  currentActivity = next
  for (const listener of [...listeners]) listener()
}

/** Publishes the phase of the open table for components outside it. Tables without a match pass null. */
export function usePublishTableActivity(phase: TABLE_PHASE | null): void {
  useEffect(() => publishActivity((phase && ACTIVITY_OF_PHASE[phase]) ?? null), [phase])
  useEffect(() => () => publishActivity(null), [])
}

export const useTableActivity = (): TableActivity =>
  useSyncExternalStore(
    (listener) => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    () => currentActivity,
    () => null,
  )
