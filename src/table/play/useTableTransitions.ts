import { useState } from 'react'
import type { TableView } from '../../engine/view/tableView'
import { NO_TRANSITIONS, nextTransitions, type TableTransitions } from './tableTransitions'

/**
 * Compares each view with the previous one while rendering, so that an animation starts in the same frame as the
 * change.
 */
export function useTableTransitions(view: TableView): TableTransitions {
  const [before, setBefore] = useState(NO_TRANSITIONS)
  const transitions = nextTransitions(before, view)
  if (transitions !== before) setBefore(transitions)
  return transitions
}
