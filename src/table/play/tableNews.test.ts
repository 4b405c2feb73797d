/*
 * Checks the exact texts that tableNews returns for a step between two sample views. Bids, the
 * player's turn to bid and the taker of a trick are told; a ticking clock, a merely picked value
 * and entering in the middle of a hand give an empty list.
 */
import { expect, it } from 'vitest'
import type { TABLE_PHASE, TableView } from '../../engine/view/tableView'
import { PHASE_SAMPLE_STATES } from '../samples/phaseSamples'
import { tableNews } from './tableNews'

/**
 * Fields in the change replace those of the sample as a whole; nested objects are not merged.
 */
const sample = (phase: TABLE_PHASE, change: Partial<TableView> = {}): TableView => {
  const view = PHASE_SAMPLE_STATES.get(phase)
  if (!view) throw new Error('no sample')
  return { ...view, ...change }
}
/**
 * Serves as the earlier view in several cases, with Milo's bid of 80 standing.
 */
const asked = sample('FIRST_OUTBID')
const bid = (bidder: 'P1' | 'P4', value: number) => ({ bidder, team: 'A', value, phase: 'FIRST' }) as const

it.each([
  ['the opening bid', sample('DEAL_FIRST_4'), sample('FIRST_ASK_OPEN'), ['Your turn to bid: 60 to 100. 14 seconds.']],
  [
    "somebody's bid, and the answer to it",
    sample('FIRST_ASK_OPEN', { bidUI: undefined }),
    asked,
    ['Milo bids 80', 'Your turn to bid: 90, or pass. 4 seconds.'],
  ],
  ['each second of the own turn', asked, { ...asked, phaseTimerSeconds: 3 }, []],
  ['a value that is only picked', asked, { ...asked, bidUI: { isLocalActive: true, canPass: true } }, []],
  [
    'the own bid',
    asked,
    sample('FIRST_OUTBID', { currentBid: bid('P1', 90), bidUI: { isLocalActive: false, canPass: false } }),
    ['You bid 90'],
  ],
  ['a trick', sample('PLAYING'), sample('TRICK_PAUSE'), ['Selena takes the trick']],
  ['a table entered in the middle of a hand', null, sample('PLAYING'), []],
] as const)('tells %s', (_, before, view, news) => expect(tableNews(before, view, true)).toEqual(news))

it('leaves the bids to a page that tells them', () => {
  // The bid of 90 differs from the standing 80, so the empty result depends on the last argument
  // being false.
  const next = sample('FIRST_OUTBID', { currentBid: bid('P4', 90), bidUI: { isLocalActive: false, canPass: false } })
  expect(tableNews(asked, next, false)).toEqual([])
})
