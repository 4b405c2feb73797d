import { SUIT_GLYPHS } from '../../engine/rules/cards'
import { matchOutcome, matchWinner } from '../../engine/rules/lifelines'
import { SEATS, type SeatId, TEAM_OF_SEAT } from '../../engine/rules/seats'
import type { HandLog, MatchLog } from './matchLog'
import type { MatchSummaryEnvelope } from './matchSummaryEnvelope'
import { SAMPLE_SUMMARY, type SummaryContent, type SummaryHand, type SummaryMvp } from './summaryContent'

const MODE_NAMES: Readonly<Record<MatchLog['mode'], string>> = {
  quick: 'Quick Match',
  practice: 'Practice Match',
  match: 'Match Mode',
}

const plural = (count: number, singular: string) => `${count} ${singular}${count === 1 ? '' : 's'}`

function durationText(ms: number): string {
  const minutes = Math.round(ms / 60_000)
  return minutes < 1 ? 'under a minute' : plural(minutes, 'minute')
}

const HEADINGS = { win: 'Victory', loss: 'Defeat', draw: 'Honours Even' } as const

/** The names of the teams from the player's side, as at the table. */
const OWN_TEAM_NAMES = { name: 'Your team', shortName: 'Us' }
const OTHER_TEAM_NAMES = { name: 'Their team', shortName: 'Them' }

/** Returns a text that names the result of the match, and the last hand, which decided it. */
function resultText({ lifelines, hands, seatNames }: MatchLog): string {
  const winner = matchWinner(lifelines)
  const lastHand = hands.at(-1)
  if (!winner || !lastHand) return 'Both teams have lifelines left.'
  const isMade = TEAM_OF_SEAT[lastHand.bidder] === lastHand.winner
  const isMine = lastHand.bidder === 'P1'
  const bidOutcome = isMade
    ? `${isMine ? 'you' : seatNames[lastHand.bidder]} made ${lastHand.bid}`
    : `${isMine ? 'your' : `${seatNames[lastHand.bidder]}’s`} ${lastHand.bid} was defeated`
  const [result, losingSide] = winner === 'A' ? ['You won', 'their'] : ['You lost', 'your']
  return `${result}: ${losingSide} last lifelines went in hand ${hands.length}, when ${bidOutcome}.`
}

function handNote({ bidder, target, winner, points }: HandLog): string {
  const pointsWon = points[TEAM_OF_SEAT[bidder]]
  return winner === TEAM_OF_SEAT[bidder]
    ? `Made it · ${pointsWon} captured`
    : `Defeated · ${pointsWon} of ${target} needed`
}

function handRow(hand: HandLog, index: number, names: MatchLog['seatNames']): SummaryHand {
  const { bidder, bid, trump, trumpMode, points, winner } = hand
  const mode = trumpMode === 'OPEN' ? 'open' : 'closed'
  return {
    number: index + 1,
    bidText: `${names[bidder]} bid ${bid} · Trump ${SUIT_GLYPHS[trump]} ${mode}`,
    note: handNote(hand),
    pointsA: points.A,
    pointsB: points.B,
    highlightedTeam: winner,
    winner,
  }
}

function playerStats(seat: SeatId, { hands, seatNames }: MatchLog) {
  const bidsWon = hands.filter(({ bidder }) => bidder === seat)
  const madeBidCount = bidsWon.filter(({ winner }) => winner === TEAM_OF_SEAT[seat]).length
  return {
    seat,
    name: seatNames[seat],
    points: hands.reduce((sum, { pointsOfSeat }) => sum + pointsOfSeat[seat], 0),
    tricks: hands.reduce((sum, { tricksOfSeat }) => sum + tricksOfSeat[seat], 0),
    bidCount: bidsWon.length,
    madeBidCount,
    bids: bidsWon.length > 0 ? `${madeBidCount} of ${bidsWon.length}` : '—',
  }
}

function mvpOf(stats: ReturnType<typeof playerStats>, groupName: string): SummaryMvp {
  const { seat, name, points, tricks, bidCount, madeBidCount } = stats
  const trickText = `Won ${plural(tricks, 'trick')} and the most card points of the ${groupName}.`
  return {
    seat,
    name,
    avatarName: name,
    tag: seat === 'P1' ? 'Your team' : { P2: 'Opponent', P3: 'Your partner', P4: 'Opponent' }[seat],
    before: madeBidCount > 0 ? 'Made ' : '',
    highlight: madeBidCount > 0 ? `${madeBidCount} of ${bidCount}` : '',
    after: madeBidCount > 0 ? ` ${bidCount === 1 ? 'bid' : 'bids'}. ${trickText}` : trickText,
    total: points,
    totalLabel: 'Total points captured',
  }
}

function summaryOfLog(log: MatchLog): SummaryContent {
  const { lifelines, hands, seatNames: names } = log
  const partners = (...seats: SeatId[]) => seats.map((seat) => ({ seat, name: names[seat] }))
  const winner = matchWinner(lifelines)
  const stats = SEATS.map((seat) => playerStats(seat, log)).sort((first, second) => second.points - first.points)
  const best = stats.find(({ seat }) => !winner || TEAM_OF_SEAT[seat] === winner)
  return {
    isSample: false,
    eyebrow: `${MODE_NAMES[log.mode]} · ${plural(hands.length, 'hand')} in ${durationText(log.durationMs)}`,
    heading: HEADINGS[matchOutcome(lifelines, TEAM_OF_SEAT.P1)],
    line: resultText(log),
    scoreLabel: 'Lifelines left',
    teams: {
      A: { ...OWN_TEAM_NAMES, players: partners('P1', 'P3'), score: lifelines.A },
      B: { ...OTHER_TEAM_NAMES, players: partners('P2', 'P4'), score: lifelines.B },
    },
    winner,
    mvp: best ? mvpOf(best, winner ? 'winning team' : 'table') : null,
    players: stats,
    hands: hands.map((hand, index) => handRow(hand, index, names)),
  }
}

const END_TEXTS = {
  win: 'You won: their team has no lifelines left.',
  loss: 'You lost: your team has no lifelines left.',
  draw: 'Both teams have lifelines left.',
} as const

/** Returns the summary of a match for which there is no log. It contains only the result. */
function summaryWithoutLog({ teamAScore: A, teamBScore: B, matchModeKind }: MatchSummaryEnvelope): SummaryContent {
  const lifelines = { A, B }
  const outcome = matchOutcome(lifelines, TEAM_OF_SEAT.P1)
  const mode = ({ match: 'quick', tournament: 'match', practice: 'practice' } as const)[matchModeKind]
  return {
    ...SAMPLE_SUMMARY,
    isSample: false,
    eyebrow: MODE_NAMES[mode],
    heading: HEADINGS[outcome],
    chip: undefined,
    line: END_TEXTS[outcome],
    scoreLabel: 'Lifelines left',
    teams: {
      A: { ...OWN_TEAM_NAMES, players: [{ name: 'You' }, { name: 'Partner' }], score: A },
      B: { ...OTHER_TEAM_NAMES, players: [{ name: 'Opponent' }, { name: 'Opponent' }], score: B },
    },
    winner: matchWinner(lifelines),
    mvp: null,
    hands: [],
  }
}

/** Returns the summary of the last match in this tab, or a sample that is marked as one. */
export function buildMatchSummary(envelope: MatchSummaryEnvelope | null, log: MatchLog | null): SummaryContent {
  if (log) return summaryOfLog(log)
  return envelope ? summaryWithoutLog(envelope) : SAMPLE_SUMMARY
}
