import { useEffect, useRef, useState } from 'react'
import type { TableView } from '../../engine/view/tableView'
import type { ProductId } from '../../shell/product/product'
import { createTableRecorder, type MatchRecord } from './tableRecorder'

/** Records the events of a table in the player's career, unless `match` is `null`. */
export function useTableRecords(view: TableView, gameId: ProductId, match: MatchRecord | null): void {
  const [record] = useState(() => createTableRecorder(gameId))
  const latest = useRef(match)
  latest.current = match
  useEffect(() => {
    if (latest.current) record(view, latest.current)
  }, [view, record])
}
