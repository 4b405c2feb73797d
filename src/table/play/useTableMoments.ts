import { useState } from 'react'
import type { TableView } from '../../engine/view/tableView'
import { followTable, NO_MOMENTS, type TableMoments } from './tableMoments'

/**
 * Compares each view with the previous one while rendering, so that an animation starts in the same frame as the
 * change.
 */
export function useTableMoments(view: TableView): TableMoments {
  const [before, remember] = useState(NO_MOMENTS)
  const moments = followTable(before, view)
  if (moments !== before) remember(moments)
  return moments
}
