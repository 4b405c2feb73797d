import { expect, test } from 'vitest'
import { CUP_ENTRY_COINS } from '../../economy/catalogues/prices'
import { formatCount } from '../../shell/texts/numberTexts'
import { findCalendarEvent } from '../calendar/eventCalendar'
import type { OwnCup, OwnMatch, OwnPart } from '../entry/ownCups'
import { shownStatus } from '../liveBracket/shownStatus'
import type { DrawnCup } from '../liveBracket/useDrawnCups'
import { entryStep } from './entryStep'

const event = findCalendarEvent('grand-opening')!
const drawn: DrawnCup = { isCancelled: false, players: 128, prizePool: 500_000, isPaid: false }
const cancelled: DrawnCup = { isCancelled: true, players: 6, prizePool: null, isPaid: false }
const entered = (more: Partial<OwnCup> = {}): OwnPart => ({
  ...{ kind: 'entered', isRefunded: false, match: null, partner: null, prizeCoins: 0 },
  ...more,
})
const playing = (phaseKey: string, round: number, pairs: number, hasWon: boolean | null = null, place = 0) => {
  const match: OwnMatch = { phaseKey, round, place, pairs, hasWon }
  return entered({ match, partner: 'Kavya', prizeCoins: hasWon && phaseKey === 'final' ? 125_000 : 0 })
}
const [guest, absent, unknown, unreadable] = (['guest', 'absent', 'unknown', 'unreadable'] as const).map(
  (kind): OwnPart => ({ kind }),
)

const OPEN = '2026-06-14T00:00Z'
const PAUSE = '2026-06-18T04:00Z'
const CUP = '2026-06-18T15:00Z'
const FINAL = '2026-06-19T19:00Z'
const OVER = '2026-06-20T00:00Z'

test.each([
  [OPEN, guest, null, 'Enter Open Round', 'enter', 'Paid once'],
  [OPEN, absent, null, 'Enter Open Round', 'enter', 'Paid once'],
  [OPEN, unreadable, null, 'Enter Open Round', 'enter', 'Nobody pays twice'],
  [OPEN, unknown, null, 'Enter Open Round', 'enter', 'Looking for your entry'],
  [OPEN, entered(), null, "You're in. Good luck!", 'enter', 'counts for your seeding'],
  [PAUSE, guest, drawn, 'Cup Bracket · soon', undefined, 'Entered? Sign in'],
  [PAUSE, absent, drawn, 'Cup Bracket · soon', undefined, 'Entries closed on 17 Jun. Follow the cup'],
  [PAUSE, unknown, drawn, 'Cup Bracket · soon', undefined, 'Looking for your entry'],
  [PAUSE, unreadable, drawn, 'Try again', 'retry', 'could not be read'],
  [PAUSE, entered(), null, "You're in", undefined, 'The pairs are being drawn'],
  [PAUSE, entered(), drawn, 'Not drawn', undefined, 'The 128 best'],
  [PAUSE, absent, undefined, 'Cup Bracket', undefined, 'Looking for your entry'],
  [PAUSE, entered({ isRefunded: true }), drawn, 'Entry refunded', undefined, 'No partner was left for you'],
  [PAUSE, entered({ isRefunded: true }), null, 'Entry refunded', undefined, 'You do not play'],
  [PAUSE, playing('cup', 0, 64), drawn, 'You play · Round of 64', undefined, '18 Jun · 14:00–22:00 UTC'],
  [
    CUP,
    playing('cup', 3, 8),
    drawn,
    'You play · Quarterfinals',
    undefined,
    'organisers arrange the match and enter its result',
  ],
  [CUP, playing('cup', 3, 8, false), drawn, 'Out · Quarterfinals', undefined, 'Your cup is over'],
  [CUP, playing('final', 0, 4), drawn, 'You play · Semifinals', undefined, '19 Jun · 18:00–22:00 UTC'],
  [FINAL, playing('final', 1, 4, null, 1), drawn, 'You play · Match for 3rd place', undefined, '19 Jun'],
  [OVER, playing('final', 1, 4), drawn, 'You play · Final', undefined, 'results are being confirmed'],
  [OVER, playing('final', 1, 4, true), drawn, '1st place', undefined, 'You won 125,000 coins.'],
  [OVER, playing('final', 1, 4, false, 1), drawn, '4th place', undefined, 'The prizes follow'],
  [OVER, absent, drawn, 'Event closed', undefined, 'This event is over'],
  [PAUSE, absent, cancelled, 'Event closed', undefined, 'This event is over'],
  [
    PAUSE,
    entered({ isRefunded: true }),
    cancelled,
    'Entry refunded',
    undefined,
    `your ${formatCount(CUP_ENTRY_COINS)} coins came back`,
  ],
] as const)('at %s, entry %j in cup %j: %s', (now, part, cup, label, press, note) => {
  const step = entryStep({ event, part: part!, cup, status: shownStatus(event, now, part, cup) })
  expect([step.label, step.press]).toEqual([label, press])
  expect(step.note).toContain(note)
})
