/*
 * Turns what is known about the last match into the texts and numbers of the summary page. The
 * richest source wins: the log with all its hands, then the envelope with just the result, then
 * the sample. For a log, the hands are added up per seat first, and the MVP and the players' table
 * are both taken from these statistics, while winner and heading follow from the lifelines. The
 * texts take the view of seat P1, whose team is A.
 */
import { SUIT_GLYPHS } from '../../engine/rules/cards'
import { matchOutcome, matchWinner } from '../../engine/rules/lifelines'
import { SEATS, type SeatId, TEAM_OF_SEAT } from '../../engine/rules/seats'
import type { HandLog, MatchLog } from './matchLog'
import type { MatchSummaryEnvelope } from './matchSummaryEnvelope'
import { OTHER_TEAM_NAMES, OWN_TEAM_NAMES, RESULT_HEADINGS, resultText } from './ownSideTexts'
import { SAMPLE_SUMMARY, type SummaryContent, type SummaryHand, type SummaryMvp } from './summaryContent'

const MODE_NAMES: Readonly<Record<MatchLog['mode'], string>> = {
  quick: 'Quick Match',
  practice: 'Practice Match',
  match: 'Match Mode',
}

/**
 * Only appends an "s", so it suits regular nouns: "1 trick", but "0 tricks" and "2 tricks".
 */
const plural = (count: number, singular: string) => `${count} ${singular}${count === 1 ? '' : 's'}`

function durationText(ms: number): string {
  // Rounds to the nearest minute: 780,000 ms gives "13 minutes", 30,000 ms already gives "1
  // minute", and anything shorter is "under a minute".
  const minutes = Math.round(ms / 60_000)
  return minutes < 1 ? 'under a minute' : plural(minutes, 'minute')
}

const DRAW_TEXT = 'Both teams have lifelines left.'

function resultOfLog({ lifelines, hands, seatNames }: MatchLog): string {
  const winner = matchWinner(lifelines)
  const lastHand = hands.at(-1)
  if (!winner || !lastHand) return DRAW_TEXT
  // The last hand is the one that decided the match, so its number equals the count of hands. A
  // null bidder stands for the local player. If P1 bid 120 in hand 2 and team A won it and the
  // match, the text is "You won: their last lifelines went in hand 2, when you made 120."
  const { bidder, bid } = lastHand
  return resultText(winner === 'A', {
    number: hands.length,
    bidder: bidder === 'P1' ? null : seatNames[bidder],
    bid,
    isMade: TEAM_OF_SEAT[bidder] === lastHand.winner,
  })
}

function handNote({ bidder, target, winner, points }: HandLog): string {
  // These are the points of the bidding team, even if the other team won the hand. With a target
  // of 190 and 184 points, the note reads "Defeated · 184 of 190 needed".
  const pointsWon = points[TEAM_OF_SEAT[bidder]]
  return winner === TEAM_OF_SEAT[bidder]
    ? `Made it · ${pointsWon} captured`
    : `Defeated · ${pointsWon} of ${target} needed`
}

/**
 * The number comes from the position in the log, so the hands must be stored in the order of play.
 * The suit is part of `bidText`, which is why the row has no `trump` for a chip.
 */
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
  // Only hands in which this seat was the final bidder count as its bids, whereas points and
  // tricks are added up over all hands.
  const bidsWon = hands.filter(({ bidder }) => bidder === seat)
  // A bid is made if the bidder's team won the hand. Three bids with two of them made give "2 of
  // 3"; a seat without bids gets a dash instead of "0 of 0".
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
  // Follows the sentence about bids, or stands alone if no bid was made. Two made bids of three
  // and nine tricks give "Made 2 of 3 bids. Won 9 tricks and the most card points of the winning
  // team."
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
  // `map` creates a new array, so sorting it leaves the log and `SEATS` untouched. Seats with
  // equal points keep their order from `SEATS`.
  const stats = SEATS.map((seat) => playerStats(seat, log)).sort((first, second) => second.points - first.points)
  // Relies on the sorting above: the first seat that fits has the most points. With P2 at 200, P1
  // at 150 and team A as the winner, P1 is chosen. Without a winner, the first of all seats is
  // taken.
  const best = stats.find(({ seat }) => !winner || TEAM_OF_SEAT[seat] === winner)
  return {
    isSample: false,
    eyebrow: `${MODE_NAMES[log.mode]} · ${plural(hands.length, 'hand')} in ${durationText(log.durationMs)}`,
    heading: RESULT_HEADINGS[matchOutcome(lifelines, TEAM_OF_SEAT.P1)],
    line: resultOfLog(log),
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

/** Returns the summary of a match for which there is no log. It contains only the result. */
function summaryWithoutLog({ teamAScore: A, teamBScore: B, matchModeKind }: MatchSummaryEnvelope): SummaryContent {
  // The scores of the envelope are lifelines, so the same rules as for a log give the outcome and
  // the winner.
  const lifelines = { A, B }
  const outcome = matchOutcome(lifelines, TEAM_OF_SEAT.P1)
  // The envelope names the modes differently: its "match" is a quick match, and its "tournament"
  // is the "match" of the log. Used directly, "match" would be labelled "Match Mode".
  const mode = ({ match: 'quick', tournament: 'match', practice: 'practice' } as const)[matchModeKind]
  // Sample fields that are not replaced below stay in the result. A new field with illustrative
  // values in the sample therefore needs its own override here.
  return {
    ...SAMPLE_SUMMARY,
    isSample: false,
    eyebrow: MODE_NAMES[mode],
    heading: RESULT_HEADINGS[outcome],
    chip: undefined,
    line: outcome === 'draw' ? DRAW_TEXT : resultText(outcome === 'win', null),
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
  // The log goes first because it has the hands and statistics, which the envelope lacks.
  if (log) return summaryOfLog(log)
  return envelope ? summaryWithoutLog(envelope) : SAMPLE_SUMMARY
}
