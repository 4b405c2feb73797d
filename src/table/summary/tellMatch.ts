/*
 * Turns a finished match into the content of its summary page. A story with a log of hands gives
 * the full summary, with rows per hand, player figures and a best player; an envelope gives only
 * the result; with neither, the sample is shown. Both real paths derive the winner and heading
 * from the lifelines, with P1 as the viewer and team A as the viewer's side. Everything here is
 * computed from the arguments, so calls can be repeated.
 */
import { SUIT_GLYPHS } from '../../engine/rules/cards'
import { matchOutcome, matchWinner } from '../../engine/rules/lifelines'
import { SEATS, type SeatId, TEAM_OF_SEAT } from '../../engine/rules/seats'
import type { HandStory, MatchStory } from './matchStory'
import type { MatchSummaryEnvelope } from './matchSummaryEnvelope'
import { SAMPLE_SUMMARY, type SummaryContent, type SummaryHand, type SummaryMvp } from './summaryContent'

/**
 * Keyed by the story's mode. An envelope uses other words for its mode, which `tellEnd` maps to
 * these keys first.
 */
const MODE_NAMES: Readonly<Record<MatchStory['mode'], string>> = {
  quick: 'Quick Match',
  practice: 'Practice Match',
  match: 'Match Mode',
}

const plural = (count: number, one: string) => `${count} ${one}${count === 1 ? '' : 's'}`

/**
 * Rounds to the nearest minute: 29,999 ms gives "under a minute", 30,000 ms gives "1 minute" and
 * 90,000 ms gives "2 minutes".
 */
function durationText(ms: number): string {
  const minutes = Math.round(ms / 60_000)
  return minutes < 1 ? 'under a minute' : plural(minutes, 'minute')
}

const HEADINGS = { win: 'Victory', loss: 'Defeat', draw: 'Honours Even' } as const

/** The names of the teams from the player's side, as at the table. */
const OURS = { name: 'Your team', mark: 'Us' }
const THEIRS = { name: 'Their team', mark: 'Them' }

/** Returns the result and the last hand, which decided the match. */
function resultText({ lifelines, hands, seatNames }: MatchStory): string {
  const winner = matchWinner(lifelines)
  const last = hands.at(-1)
  // The sentence below needs both a winner and a last hand; `at(-1)` is undefined if no hand was
  // logged.
  if (!winner || !last) return 'Both teams have lifelines left.'
  // A hand stores no flag for a made bid. The bid was made exactly if the bidder's own team won
  // the hand.
  const isMade = TEAM_OF_SEAT[last.bidder] === last.winner
  const isMine = last.bidder === 'P1'
  const how = isMade
    ? `${isMine ? 'you' : seatNames[last.bidder]} made ${last.bid}`
    : `${isMine ? 'your' : `${seatNames[last.bidder]}’s`} ${last.bid} was defeated`
  const [result, whose] = winner === 'A' ? ['You won', 'their'] : ['You lost', 'your']
  // For example, "You won: their last lifelines went in hand 7, when you made 120." The count of
  // hands equals the last row's number, because `handRow` counts from 1.
  return `${result}: ${whose} last lifelines went in hand ${hands.length}, when ${how}.`
}

function handNote({ bidder, target, winner, points }: HandStory): string {
  // These are the points of the bidder's team, even if the other team won the hand: 96 points
  // against a target of 120 give "Defeated · 96 of 120 needed".
  const taken = points[TEAM_OF_SEAT[bidder]]
  return winner === TEAM_OF_SEAT[bidder] ? `Made it · ${taken} captured` : `Defeated · ${taken} of ${target} needed`
}

function handRow(hand: HandStory, index: number, names: MatchStory['seatNames']): SummaryHand {
  const { bidder, bid, trump, trumpMode, points, winner } = hand
  const mode = trumpMode === 'OPEN' ? 'open' : 'closed'
  return {
    number: index + 1,
    bidText: `${names[bidder]} bid ${bid} · Trump ${SUIT_GLYPHS[trump]} ${mode}`,
    note: handNote(hand),
    a: points.A,
    b: points.B,
    ahead: winner,
    winner,
  }
}

function playerFigures(seat: SeatId, { hands, seatNames }: MatchStory) {
  // Only bids are limited to the hands that this seat bid. Points and tricks are summed over the
  // whole match.
  const asked = hands.filter(({ bidder }) => bidder === seat)
  const made = asked.filter(({ winner }) => winner === TEAM_OF_SEAT[seat]).length
  // A seat that never bid gets a dash instead of "0 of 0"; one that made two of three bids gets "2
  // of 3".
  return {
    seat,
    name: seatNames[seat],
    points: hands.reduce((sum, { pointsOfSeat }) => sum + pointsOfSeat[seat], 0),
    tricks: hands.reduce((sum, { tricksOfSeat }) => sum + tricksOfSeat[seat], 0),
    asked: asked.length,
    made,
    bids: asked.length > 0 ? `${made} of ${asked.length}` : '—',
  }
}

function mvpOf(figures: ReturnType<typeof playerFigures>, side: string): SummaryMvp {
  const { seat, name, points, tricks, asked, made } = figures
  const won = `Won ${plural(tricks, 'trick')} and the most card points of the ${side}.`
  // The text is split so that the page can highlight its middle: "Made ", "2 of 3", " bids. Won 14
  // tricks…". Without a made bid the first two parts are empty and the text starts at "Won".
  return {
    seat,
    name,
    faceName: name,
    tag: seat === 'P1' ? 'Your team' : { P2: 'Opponent', P3: 'Your partner', P4: 'Opponent' }[seat],
    before: made > 0 ? 'Made ' : '',
    highlight: made > 0 ? `${made} of ${asked}` : '',
    after: made > 0 ? ` ${asked === 1 ? 'bid' : 'bids'}. ${won}` : won,
    total: points,
    totalLabel: 'Total points captured',
  }
}

function tellStory(story: MatchStory): SummaryContent {
  const { lifelines, hands, seatNames: names } = story
  const partners = (...seats: SeatId[]) => seats.map((seat) => ({ seat, name: names[seat] }))
  const winner = matchWinner(lifelines)
  // `map` creates a new array, so sorting leaves `SEATS` unchanged. Players with equal points stay
  // in seat order.
  const figures = SEATS.map((seat) => playerFigures(seat, story)).sort((one, other) => other.points - one.points)
  // As the figures are sorted, the first match is the top scorer of the winning team, or of the
  // whole table if nobody won. With P2 at 400 points, P1 at 350 and team A winning, P1 is chosen.
  const best = figures.find(({ seat }) => !winner || TEAM_OF_SEAT[seat] === winner)
  return {
    isSample: false,
    eyebrow: `${MODE_NAMES[story.mode]} · ${plural(hands.length, 'hand')} in ${durationText(story.durationMs)}`,
    heading: HEADINGS[matchOutcome(lifelines, TEAM_OF_SEAT.P1)],
    line: resultText(story),
    scoreLabel: 'Lifelines left',
    teams: {
      A: { ...OURS, players: partners('P1', 'P3'), score: lifelines.A },
      B: { ...THEIRS, players: partners('P2', 'P4'), score: lifelines.B },
    },
    winner,
    mvp: best ? mvpOf(best, winner ? 'winning team' : 'table') : null,
    players: figures,
    hands: hands.map((hand, index) => handRow(hand, index, names)),
  }
}

const END_TEXTS = {
  win: 'You won: their team has no lifelines left.',
  loss: 'You lost: your team has no lifelines left.',
  draw: 'Both teams have lifelines left.',
} as const

/** Returns the summary of a match without a log, of which only the result is known. */
function tellEnd({ teamAScore: A, teamBScore: B, matchModeKind }: MatchSummaryEnvelope): SummaryContent {
  // The result is worked out from the two scores, as for a story; the envelope's own `outcome` is
  // not read.
  const lifelines = { A, B }
  const outcome = matchOutcome(lifelines, TEAM_OF_SEAT.P1)
  // The same word means different modes on the two sides: an envelope's `match` is a story's
  // `quick`, and its `tournament` is a story's `match`.
  const mode = ({ match: 'quick', tournament: 'match', practice: 'practice' } as const)[matchModeKind]
  // The sample fills whatever is not overridden, so each field with sample text must be replaced
  // here. `chip` is set to undefined for that reason, while `players` is already empty in the
  // sample.
  return {
    ...SAMPLE_SUMMARY,
    isSample: false,
    eyebrow: MODE_NAMES[mode],
    heading: HEADINGS[outcome],
    chip: undefined,
    line: END_TEXTS[outcome],
    scoreLabel: 'Lifelines left',
    teams: {
      A: { ...OURS, players: [{ name: 'You' }, { name: 'Partner' }], score: A },
      B: { ...THEIRS, players: [{ name: 'Opponent' }, { name: 'Opponent' }], score: B },
    },
    winner: matchWinner(lifelines),
    mvp: null,
    hands: [],
  }
}

/** Returns the summary of the last match in this tab, or a sample that is marked as one. */
export function tellMatch(envelope: MatchSummaryEnvelope | null, story: MatchStory | null): SummaryContent {
  if (story) return tellStory(story)
  return envelope ? tellEnd(envelope) : SAMPLE_SUMMARY
}
