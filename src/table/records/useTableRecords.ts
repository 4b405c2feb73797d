import { useEffect, useRef, useState } from 'react'
import type { TableView } from '../../engine/view/tableView'
import type { ProductId } from '../../shell/product/product'
import { createTableRecorder, type MatchRecord } from './tableRecorder'

/** Writes what a table shows into the player's career; `null` writes nothing. */
export function useTableRecords(view: TableView, gameId: ProductId, match: MatchRecord | null): void {
  const [record] = useState(() => createTableRecorder(gameId))
  const latest = useRef(match)
  latest.current = match
  useEffect(() => {
    if (latest.current) record(view, latest.current)
  }, [view, record])
}
