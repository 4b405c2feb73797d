import { type TableRuleProfile, VELMORA304_TABLE_PROFILE } from '../profile/tableRuleProfile'

type BidValues = Pick<TableRuleProfile, 'firstPhaseBids' | 'secondPhaseBids'>

/**
 * Returns the title of the bid panel. It names the kind of bid (opening, higher or counter bid) and the range of
 * possible values.
 */
export function bidPanelTitle(
  phase1: boolean,
  values: readonly number[],
  ladders: BidValues = VELMORA304_TABLE_PROFILE,
): string {
  if (values.length === 0) return ''
  const ladder = phase1 ? ladders.firstPhaseBids : ladders.secondPhaseBids
  const [lowestBid] = ladder
  const highestBid = Math.max(...ladder)
  const lowest = Math.min(...values)
  if (lowest === lowestBid) return `${phase1 ? 'Bid' : 'Ask'} ${lowestBid}–${highestBid}`
  const verb = phase1 ? 'Overbid' : 'Counter'
  return lowest >= highestBid ? `${verb} ${highestBid}` : `${verb} ${lowest}–${highestBid}`
}
