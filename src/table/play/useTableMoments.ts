import { useState } from 'react'
import type { TableView } from '../../engine/view/tableView'
import { followTable, NO_MOMENTS, type TableMoments } from './tableMoments'

/** Compares each view with the ones before it, while it is being drawn: a moment shows together with its cause. */
export function useTableMoments(view: TableView): TableMoments {
  const [before, remember] = useState(NO_MOMENTS)
  const moments = followTable(before, view)
  if (moments !== before) remember(moments)
  return moments
}
