/*
 * Reports the speed and the playing strength of bots as lines of text. Sampled matches first
 * supply real situations, in which single decisions are timed for each kind and level. Whole
 * matches are then timed in this process. Last, pairs of teams play thousands of matches in child
 * processes, whose totals are added up to winning rates.
 */
import { fork } from 'node:child_process'
import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import { seatsYetToBid } from '../../src/engine/match/biddingRights'
import { buildBotView } from '../../src/engine/match/buildBotView'
import type { MatchState } from '../../src/engine/match/matchState'
import { legalCards } from '../../src/engine/match/play'
import { runMatch } from '../../src/engine/match/runMatch'
import type { BOT_DECISION_KIND, BotAction, BotLevel } from '../../src/engine/players/botActions'
import type { BotView } from '../../src/engine/players/botView'
import { chooseBotAction } from '../../src/engine/players/chooseBotAction'
import { legalCounterActions, legalFirstPhaseActions, legalHighAskActions } from '../../src/engine/players/legalBotBids'
import type { SeatId } from '../../src/engine/rules/seats'
import { runKestaniMatch } from '../../src/game29/players/runMatch'
import type { BatchTotals, MatchBatch } from './matchBatch'
import type { Habit, TeamStyle } from './teamStyle'

const LEVELS: readonly BotLevel[] = [1, 2, 3]
const SAMPLED_MATCHES = 100
const MATCHES_PER_PAIR = 4000

interface Situation {
  readonly match: Readonly<MatchState>
  readonly seat: SeatId
}

/**
 * The keys also determine which kinds are timed and in which order. Playing a card needs the match
 * itself, because legalCards works on the match and not on the bot's view.
 */
const LEGAL_ACTIONS: Readonly<Record<BOT_DECISION_KIND, (view: BotView, situation: Situation) => BotAction[]>> = {
  FIRST_PHASE_BID: legalFirstPhaseActions,
  HIGH_ASK_INITIAL: legalHighAskActions,
  HIGH_ASK_COUNTER: legalCounterActions,
  TRUMP_SELECTION: (view) => view.hand.map(({ id }) => ({ type: 'SELECT_TRUMP', cardId: id })),
  PLAY_CARD: (_view, { match, seat }) => legalCards(match, seat).map(({ id }) => ({ type: 'PLAY_CARD', cardId: id })),
}

/**
 * An opening bidder is sampled twice, once for the bid and once for the trump card, so both kinds
 * share the same situations. Phases that are not listed add nothing.
 */
const DECISIONS_IN_PHASE: Readonly<Partial<Record<MatchState['phase'], readonly BOT_DECISION_KIND[]>>> = {
  FIRST_ASK_OPEN: ['FIRST_PHASE_BID', 'TRUMP_SELECTION'],
  FIRST_OUTBID: ['FIRST_PHASE_BID'],
  HIGH_ASK_INITIAL: ['HIGH_ASK_INITIAL'],
  HIGH_ASK_COUNTER: ['HIGH_ASK_COUNTER'],
  PLAYING: ['PLAY_CARD'],
}

/** Collects every decision that standard bots make in some matches. */
function collectSituations(): Record<BOT_DECISION_KIND, Situation[]> {
  const situations: Record<BOT_DECISION_KIND, Situation[]> = {
    FIRST_PHASE_BID: [],
    HIGH_ASK_INITIAL: [],
    HIGH_ASK_COUNTER: [],
    TRUMP_SELECTION: [],
    PLAY_CARD: [],
  }
  for (let seed = 0; seed < SAMPLED_MATCHES; seed++) {
    let seenEpoch = -1
    runMatch(seed, undefined, undefined, ({ match }) => {
      // Steps that leave actionEpoch unchanged are skipped, so that the same decision is not
      // sampled again.
      if (match.actionEpoch === seenEpoch) return
      seenEpoch = match.actionEpoch
      const seats = match.phase === 'PLAYING' ? [match.activePlayer] : seatsYetToBid(match)
      for (const kind of DECISIONS_IN_PHASE[match.phase] ?? []) {
        // Keeps a reference to the match, not a copy, so the samples stay correct only as long as
        // the engine does not change a match in place.
        situations[kind].push(...seats.map((seat) => ({ match, seat })))
      }
    })
  }
  return situations
}

/**
 * The chosen action is dropped, because only the time counts. That time includes building the view
 * and listing the legal actions.
 */
function decide(kind: BOT_DECISION_KIND, level: BotLevel, situation: Situation): void {
  const view = buildBotView(situation.match, situation.seat)
  chooseBotAction(view, LEGAL_ACTIONS[kind](view, situation), level, kind)
}

function timeDecisions(kind: BOT_DECISION_KIND, level: BotLevel, situations: readonly Situation[]): string {
  // An untimed pass over the same situations lets V8 compile and optimise the code before the
  // clock starts.
  for (const situation of situations) decide(kind, level, situation)
  const times = situations.map((situation) => {
    const start = performance.now()
    decide(kind, level, situation)
    return performance.now() - start
  })
  times.sort((a, b) => a - b)
  const total = times.reduce((sum, ms) => sum + ms, 0)
  // Needs the ascending order from the sort above. With 1000 times, a share of 0.99 picks index
  // 989. Times are in milliseconds, hence the factor of 1000.
  const percentile = (share: number) => `${(times[Math.floor(share * (times.length - 1))] * 1000).toFixed(0)} µs`
  const rate = Math.round((times.length / total) * 1000).toLocaleString('en-US')
  return `players, level ${level}, ${kind}: ${rate} decisions a second, median ${percentile(0.5)}, 99 % ${percentile(0.99)} (${times.length})`
}

const WORKERS = Math.max(1, Math.min(8, availableParallelism()))

function playBatch(batch: MatchBatch): Promise<BatchTotals> {
  const player = fork(fileURLToPath(new URL('./matchBatch.ts', import.meta.url)))
  // The first event settles the promise, so the exit after a delivered result has no effect. An
  // exit before that rejects, even with code 0.
  return new Promise((resolve, reject) => {
    player.once('message', (totals: BatchTotals) => resolve(totals))
    player.once('error', reject)
    player.once('exit', (code) => reject(new Error(`A share of the matches ended with ${code}`)))
    player.send(batch)
  })
}

type Pairing = Pick<MatchBatch, 'game' | 'first' | 'second'>

/**
 * HABIT_NAMES is declared further down, so this must not be called while the module is still
 * loading.
 */
const nameOf = ({ level, habit }: TeamStyle) => `level ${level}${habit ? ` that ${HABIT_NAMES[habit]}` : ''}`

const HABIT_NAMES: Readonly<Record<Habit, string>> = {
  'always passes': 'always passes',
  'always bids': 'always outbids on four cards',
  'highest card': 'always plays the highest card',
  'lowest card': 'always plays the lowest card',
}

/** Plays matches between two teams, on all processor cores. */
async function compareTeams({ game, first, second }: Pairing): Promise<string> {
  // Rounds to even numbers, and each share starts where the previous one ends. Three workers get
  // the bounds 0, 1334, 2666 and 4000, so no match is lost or played twice.
  const firstMatchOf = (k: number) => 2 * Math.round((k * MATCHES_PER_PAIR) / WORKERS / 2)
  const results = await Promise.all(
    Array.from({ length: WORKERS }, (_, k) =>
      playBatch({ game, first, second, fromMatch: firstMatchOf(k), toMatch: firstMatchOf(k + 1) }),
    ),
  )
  const sum = (key: keyof BatchTotals) => results.reduce((total, result) => total + result[key], 0)
  const percent = (part: number, whole: number) => `${((part / whole) * 100).toFixed(1)} %`
  // Second bids are a share of the hands played, while wins are a share of the matches, so the two
  // percentages have different bases.
  const hands = sum('hands')
  return [
    `players of ${game}, ${nameOf(first)} against ${nameOf(second)}: won ${percent(sum('won'), MATCHES_PER_PAIR)}`,
    `${(hands / MATCHES_PER_PAIR).toFixed(1)} hands a match`,
    `a second bid in ${percent(sum('handsWithSecondBid'), hands)} of the hands`,
  ].join(', ')
}

const HABITS = Object.keys(HABIT_NAMES) as Habit[]

/** Levels against each other, and simple habits against the level whose other decisions they share. */
const PAIRINGS: readonly Pairing[] = ([304, 29] as const).flatMap((game) => {
  // Level 2 against itself is the reference for the other rates, since neither team has an
  // advantage in level.
  const levels = (
    [
      [2, 2],
      [2, 1],
      [3, 1],
      [3, 2],
    ] as const
  ).map(([first, second]) => ({
    game,
    first: { level: first },
    second: { level: second },
  }))
  // Both teams have the same level, so the habit is their only difference. Passing is tried at
  // levels 2 and 3, the other habits only at level 3.
  const habits = ([[2, 'always passes'], ...HABITS.map((habit) => [3, habit] as const)] as const).map(
    ([level, habit]) => ({ game, first: { level, habit }, second: { level } }),
  )
  return [...levels, ...habits]
})

/** Measures processor time and takes the fastest of several rounds, so that other programs hardly matter. */
function timeMatches(matchType: string, play: (seed: number) => unknown): string {
  // Each round replays the same seeds, so the rounds do equal work and the minimum is a fair pick.
  const rounds = Array.from({ length: 20 }, () => {
    const start = process.cpuUsage()
    for (let seed = 0; seed < SAMPLED_MATCHES; seed++) play(seed)
    const { user, system } = process.cpuUsage(start)
    return user + system
  })
  // The processor time is in microseconds: 100 matches in 500,000 µs make 200 a second.
  const rate = (SAMPLED_MATCHES / Math.min(...rounds)) * 1e6
  return `players, whole matches of ${matchType}: ${rate.toFixed(0)} a second on one core`
}

/**
 * Measures how fast bots decide, including the creation of their view of the table, and how often levels and simple
 * habits win.
 */
export async function benchPlayers(): Promise<string[]> {
  const situations = collectSituations()
  const kinds = Object.keys(LEGAL_ACTIONS).filter((kind): kind is BOT_DECISION_KIND => kind in situations)
  // Timings in this process come before the team comparisons, whose child processes would compete
  // for the processor.
  const lines = kinds.flatMap((kind) => LEVELS.map((level) => timeDecisions(kind, level, situations[kind])))
  lines.push(timeMatches('304 at level 2', runMatch), timeMatches('29', runKestaniMatch))
  // The pairings run one after another, because each of them already occupies all workers.
  for (const pairing of PAIRINGS) lines.push(await compareTeams(pairing))
  return lines
}
