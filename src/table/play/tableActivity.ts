import { useEffect } from 'react'
import { TABLE_PHASE } from '../../engine/view/tableView'
import { createStore, useStore } from '../../shell/hooks/store'

/**
 * Whether players are bidding or playing at the table on the screen; null if neither. Read by components outside the
 * table.
 */
export type TableActivity = 'bidding' | 'playing' | null

const ACTIVITY_OF_PHASE: Readonly<Partial<Record<TABLE_PHASE, TableActivity>>> = {
  [TABLE_PHASE.FIRST_ASK_OPEN]: 'bidding',
  [TABLE_PHASE.FIRST_OUTBID]: 'bidding',
  [TABLE_PHASE.PLAYING]: 'playing',
  [TABLE_PHASE.TRICK_PAUSE]: 'playing',
}

const activity = createStore<TableActivity>(null)

/** Tells components outside the table which phase it is in. Tables without a match pass null. */
export function usePublishTableActivity(phase: TABLE_PHASE | null): void {
  useEffect(() => activity.write((phase && ACTIVITY_OF_PHASE[phase]) ?? null), [phase])
  useEffect(() => () => activity.write(null), [])
}

export const useTableActivity = (): TableActivity => useStore(activity)
