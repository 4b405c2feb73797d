import { expect, test } from 'vitest'
import { CUP_ENTRY_COINS } from '../../economy/catalogues/prices'
import { formatCount } from '../../shell/texts/numberTexts'
import { findCalendarEvent } from '../calendar/eventCalendar'
import type { OwnCup, OwnEntryState, OwnMatch } from '../entry/ownCups'
import { displayedStatus } from '../liveBracket/displayedStatus'
import type { SeededCup } from '../liveBracket/useSeededCups'
import { entryStep } from './entryStep'

const event = findCalendarEvent('grand-opening')!
const seededCup: SeededCup = { isCancelled: false, players: 128, prizePool: 500_000, isPaid: false }
const paidCup: SeededCup = { ...seededCup, isPaid: true }
const cancelled: SeededCup = { isCancelled: true, players: 6, prizePool: null, isPaid: false }
const enteredEntry = (cupFields: Partial<OwnCup> = {}): OwnEntryState => ({
  ...{ kind: 'entered', isRefunded: false, isSeeded: true, match: null, finalRank: null, partner: null, prizeCoins: 0 },
  ...cupFields,
})
type Outcome = Partial<Pick<OwnMatch, 'result' | 'place'> & Pick<OwnCup, 'finalRank' | 'prizeCoins'>>
const playing = (phaseKey: string, round: number, pairs: number, outcome: Outcome = {}) => {
  const { result = null, place = 0, ...cupFields } = outcome
  return enteredEntry({ match: { phaseKey, round, place, pairs, result }, partner: 'Kavya', ...cupFields })
}
const [guest, absent, unknown, unreadable] = (['guest', 'absent', 'unknown', 'unreadable'] as const).map(
  (kind): OwnEntryState => ({ kind }),
)

const OPEN = '2026-06-14T00:00Z'
const TIME_BEFORE_CUP = '2026-06-18T04:00Z'
const TIME_DURING_CUP = '2026-06-18T15:00Z'
const TIME_DURING_FINAL = '2026-06-19T19:00Z'
const TIME_AFTER_EVENT = '2026-06-20T00:00Z'

test.each([
  [OPEN, guest, null, 'Enter Open Round', 'enter', 'Paid once'],
  [OPEN, absent, null, 'Enter Open Round', 'enter', 'Paid once'],
  [OPEN, unreadable, null, 'Enter Open Round', 'enter', 'Nobody pays twice'],
  [OPEN, unknown, null, 'Enter Open Round', 'enter', 'Looking for your entry'],
  [OPEN, enteredEntry(), null, "You're in. Good luck!", 'enter', 'count for your seeding'],
  [TIME_BEFORE_CUP, guest, seededCup, 'Cup Bracket · soon', undefined, 'Entered? Sign in'],
  [TIME_BEFORE_CUP, absent, seededCup, 'Cup Bracket · soon', undefined, 'Entries closed on 17 Jun. Follow the cup'],
  [TIME_BEFORE_CUP, unknown, seededCup, 'Cup Bracket · soon', undefined, 'Looking for your entry'],
  [TIME_BEFORE_CUP, unreadable, seededCup, 'Try again', 'retry', 'could not be read'],
  [TIME_BEFORE_CUP, enteredEntry({ isSeeded: false }), null, "You're in", undefined, 'The pairs are being drawn'],
  // The cup was seeded after the player's entry was loaded.
  [TIME_BEFORE_CUP, enteredEntry({ isSeeded: false }), seededCup, "You're in", undefined, 'The pairs are being drawn'],
  [TIME_BEFORE_CUP, enteredEntry(), seededCup, 'Not drawn', undefined, 'The 128 best'],
  [TIME_BEFORE_CUP, absent, undefined, 'Cup Bracket', undefined, 'Looking for your entry'],
  [
    TIME_BEFORE_CUP,
    enteredEntry({ isRefunded: true }),
    seededCup,
    'Entry refunded',
    undefined,
    'No partner was left for you',
  ],
  [TIME_BEFORE_CUP, enteredEntry({ isRefunded: true }), null, 'Entry refunded', undefined, 'You do not play'],
  [TIME_BEFORE_CUP, playing('cup', 0, 64), seededCup, 'You play · Round of 64', undefined, '18 Jun · 14:00–22:00 UTC'],
  [
    TIME_DURING_CUP,
    playing('cup', 3, 8),
    seededCup,
    'You play · Quarterfinals',
    undefined,
    'organisers arrange the match and enter its result',
  ],
  [
    TIME_DURING_CUP,
    playing('cup', 3, 8, { result: 'lost' }),
    seededCup,
    'Out · Quarterfinals',
    undefined,
    'Your cup is over',
  ],
  [TIME_DURING_CUP, playing('final', 0, 4), seededCup, 'You play · Semifinals', undefined, '19 Jun · 18:00–22:00 UTC'],
  [
    TIME_DURING_FINAL,
    playing('final', 1, 4, { place: 1 }),
    seededCup,
    'You play · Match for 3rd place',
    undefined,
    '19 Jun',
  ],
  [TIME_DURING_FINAL, playing('cup', 3, 8), seededCup, 'Quarterfinals', undefined, 'results are being confirmed'],
  [TIME_AFTER_EVENT, playing('final', 1, 4), seededCup, 'Final', undefined, 'results are being confirmed'],
  [
    TIME_AFTER_EVENT,
    playing('final', 1, 4, { result: 'won', finalRank: 1, prizeCoins: 125_000 }),
    paidCup,
    '1st place',
    undefined,
    'You won 125,000 coins.',
  ],
  [
    TIME_AFTER_EVENT,
    playing('final', 1, 4, { result: 'lost', finalRank: 4, place: 1 }),
    seededCup,
    '4th place',
    undefined,
    'The prizes follow',
  ],
  [
    TIME_AFTER_EVENT,
    playing('final', 1, 4, { result: 'unplayed', finalRank: 1, prizeCoins: 93_750 }),
    paidCup,
    'Shared 1st place',
    undefined,
    'You won 93,750 coins.',
  ],
  // A prize that no pair at the final table could receive.
  [
    TIME_AFTER_EVENT,
    playing('cup', 3, 8, { result: 'lost', prizeCoins: 6250 }),
    paidCup,
    'Out · Quarterfinals',
    undefined,
    'You won 6,250 coins.',
  ],
  [TIME_AFTER_EVENT, absent, seededCup, 'Event closed', undefined, 'over. The results are being confirmed'],
  [TIME_AFTER_EVENT, absent, paidCup, 'Event closed', undefined, 'over. Its last matches stand under Bracket'],
  [TIME_BEFORE_CUP, absent, cancelled, 'Event closed', undefined, 'This event is over'],
  [
    TIME_BEFORE_CUP,
    enteredEntry({ isRefunded: true }),
    cancelled,
    'Entry refunded',
    undefined,
    `your ${formatCount(CUP_ENTRY_COINS)} coins came back`,
  ],
] as const)('at %s, entry %j in cup %j: %s', (now, ownEntry, cup, label, press, note) => {
  const step = entryStep({ event, ownEntry: ownEntry!, cup, status: displayedStatus(event, now, ownEntry, cup) })
  expect([step.label, step.buttonAction]).toEqual([label, press])
  expect(step.note).toContain(note)
})
