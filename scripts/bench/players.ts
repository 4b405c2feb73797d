import { seatsToHear } from '../../src/engine/match/askRights'
import { buildBotView } from '../../src/engine/match/buildBotView'
import type { MatchState } from '../../src/engine/match/matchState'
import { legalCards } from '../../src/engine/match/play'
import { runMatch } from '../../src/engine/match/runMatch'
import type { BOT_DECISION_KIND, BotAction, BotLevel } from '../../src/engine/players/botActions'
import type { BotView } from '../../src/engine/players/botView'
import { chooseBotAction } from '../../src/engine/players/chooseBotAction'
import { legalCounterActions, legalFirstPhaseActions, legalHighAskActions } from '../../src/engine/players/legalBotBids'
import type { SeatId } from '../../src/engine/rules/seats'

const LEVELS: readonly BotLevel[] = [1, 2, 3]
const WATCHED_MATCHES = 100
const RIVAL_MATCHES = 2000

interface Situation {
  readonly match: Readonly<MatchState>
  readonly seat: SeatId
}

const LEGAL: Readonly<Record<BOT_DECISION_KIND, (view: BotView, situation: Situation) => BotAction[]>> = {
  FIRST_PHASE_BID: legalFirstPhaseActions,
  HIGH_ASK_INITIAL: legalHighAskActions,
  HIGH_ASK_COUNTER: legalCounterActions,
  TRUMP_SELECTION: (view) => view.hand.map(({ id }) => ({ type: 'SELECT_TRUMP', cardId: id })),
  PLAY_CARD: (_view, { match, seat }) => legalCards(match, seat).map(({ id }) => ({ type: 'PLAY_CARD', cardId: id })),
}

const KINDS_IN_PHASE: Readonly<Partial<Record<MatchState['phase'], readonly BOT_DECISION_KIND[]>>> = {
  FIRST_ASK_OPEN: ['FIRST_PHASE_BID', 'TRUMP_SELECTION'],
  FIRST_OUTBID: ['FIRST_PHASE_BID'],
  HIGH_ASK_INITIAL: ['HIGH_ASK_INITIAL'],
  HIGH_ASK_COUNTER: ['HIGH_ASK_COUNTER'],
  PLAYING: ['PLAY_CARD'],
}

/** Every decision that comes up in some matches of standard players. */
function collectSituations(): Record<BOT_DECISION_KIND, Situation[]> {
  const situations: Record<BOT_DECISION_KIND, Situation[]> = {
    FIRST_PHASE_BID: [],
    HIGH_ASK_INITIAL: [],
    HIGH_ASK_COUNTER: [],
    TRUMP_SELECTION: [],
    PLAY_CARD: [],
  }
  for (let seed = 0; seed < WATCHED_MATCHES; seed++) {
    let seenEpoch = -1
    runMatch(seed, undefined, undefined, ({ match }) => {
      if (match.actionEpoch === seenEpoch) return
      seenEpoch = match.actionEpoch
      const seats = match.phase === 'PLAYING' ? [match.activePlayer] : seatsToHear(match)
      for (const kind of KINDS_IN_PHASE[match.phase] ?? []) {
        situations[kind].push(...seats.map((seat) => ({ match, seat })))
      }
    })
  }
  return situations
}

function decide(kind: BOT_DECISION_KIND, level: BotLevel, situation: Situation): void {
  const view = buildBotView(situation.match, situation.seat)
  chooseBotAction(view, LEGAL[kind](view, situation), level, kind)
}

function timeDecisions(kind: BOT_DECISION_KIND, level: BotLevel, situations: readonly Situation[]): string {
  for (const situation of situations) decide(kind, level, situation)
  const times = situations.map((situation) => {
    const start = performance.now()
    decide(kind, level, situation)
    return performance.now() - start
  })
  times.sort((a, b) => a - b)
  const total = times.reduce((sum, ms) => sum + ms, 0)
  const at = (share: number) => `${(times[Math.floor(share * (times.length - 1))] * 1000).toFixed(0)} µs`
  const rate = Math.round((times.length / total) * 1000).toLocaleString('en-US')
  return `players, level ${level}, ${kind}: ${rate} decisions a second, median ${at(0.5)}, 99 % ${at(0.99)} (${times.length})`
}

/** Both teams sit on both sides equally often, and every deal is played both ways round. */
function playRivals(first: BotLevel, second: BotLevel): string {
  let won = 0
  let hands = 0
  for (let i = 0; i < RIVAL_MATCHES; i++) {
    const [a, b] = i % 2 === 0 ? [first, second] : [second, first]
    const { match } = runMatch(Math.floor(i / 2), { P1: a, P2: b, P3: a, P4: b })
    const firstTeam = i % 2 === 0 ? 'A' : 'B'
    if (match.lifelines[firstTeam] > 0) won++
    hands += match.handNumber
  }
  const share = ((won / RIVAL_MATCHES) * 100).toFixed(1)
  const length = (hands / RIVAL_MATCHES).toFixed(1)
  return `players, level ${first} against ${second}: won ${won} of ${RIVAL_MATCHES} matches (${share} %), ${length} hands a match`
}

/** How fast the computer players decide, their view of the table included, and how the levels fare against each other. */
export async function benchPlayers(): Promise<string[]> {
  const situations = collectSituations()
  const kinds = Object.keys(LEGAL).filter((kind): kind is BOT_DECISION_KIND => kind in situations)
  return [
    ...kinds.flatMap((kind) => LEVELS.map((level) => timeDecisions(kind, level, situations[kind]))),
    playRivals(2, 1),
    playRivals(3, 1),
    playRivals(3, 2),
  ]
}
