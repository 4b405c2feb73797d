import { type TableRuleProfile, VELMORA304_TABLE_PROFILE } from '../profile/tableRuleProfile'

type Ladders = Pick<TableRuleProfile, 'firstPhaseBids' | 'secondPhaseBids'>

/**
 * Returns the title for the local player's bid: an opening bid, a higher bid or a counter bid, with the highest
 * possible value.
 */
export function bidPanelTitle(
  phase1: boolean,
  values: readonly number[],
  ladders: Ladders = VELMORA304_TABLE_PROFILE,
): string {
  if (values.length === 0) return ''
  const ladder = phase1 ? ladders.firstPhaseBids : ladders.secondPhaseBids
  const [floor] = ladder
  const top = Math.max(...ladder)
  const lowest = Math.min(...values)
  if (lowest === floor) return `${phase1 ? 'Bid' : 'Ask'} ${floor}–${top}`
  const verb = phase1 ? 'Overbid' : 'Counter'
  return lowest >= top ? `${verb} ${top}` : `${verb} ${lowest}–${top}`
}
