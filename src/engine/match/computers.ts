import type { BOT_DECISION_KIND, BotAction, BotLevel } from '../players/botActions'
import { chooseOpenOrClosed } from '../players/botBidding'
import { pacedBotDelay } from '../players/botPacing'
import type { BotView } from '../players/botView'
import { chooseBotAction } from '../players/chooseBotAction'
import { legalCounterActions, legalFirstPhaseActions, legalHighAskActions } from '../players/legalBotBids'
import { type Card, weakestCard } from '../rules/cards'
import type { SeatId } from '../rules/seats'
import { seatsToHear } from './askRights'
import { bid, pass } from './bidding'
import { buildBotView } from './buildBotView'
import type { MatchState } from './matchState'
import { isScheduled, type MatchStep, schedule } from './matchStep'
import { legalCards, playCard, startPlay } from './play'

const ROUND_DELAY: Partial<Record<MatchState['phase'], 'firstPhaseBid' | 'highAskCounter'>> = {
  FIRST_ASK_OPEN: 'firstPhaseBid',
  FIRST_OUTBID: 'firstPhaseBid',
  HIGH_ASK_COUNTER: 'highAskCounter',
}

/**
 * Schedules the next action of every bot that may act. Runs after each update, because a bot can take over a seat in
 * the middle of a hand.
 */
export function planComputers(step: MatchStep): void {
  const { match } = step
  const { phase, computers } = match
  const waitingFor = seatsToHear(match).filter((seat) => computers[seat])
  const round = ROUND_DELAY[phase]
  if (round) {
    if (waitingFor.length > 0 && !isScheduled(match, 'computersBid')) {
      schedule(step, pacedBotDelay(round, step.pacing), 'computersBid')
    }
  } else if (phase === 'HIGH_ASK_INITIAL') {
    for (const seat of waitingFor) planCall(step, seat)
  } else if (phase === 'OPEN_CLOSED_DECISION') {
    if (computers[match.activePlayer] && !isScheduled(match, 'computerTrumpMode')) {
      schedule(step, pacedBotDelay('openOrClosed', step.pacing), 'computerTrumpMode')
    }
  } else if (phase === 'PLAYING' && computers[match.activePlayer] && !isScheduled(match, 'computerCard')) {
    const delay = pacedBotDelay('playCard', step.pacing)
    schedule(step, delay, 'computerCard', match.trumpNotice?.untilMs)
  }
}

function decide({ match }: MatchStep, view: BotView, legal: readonly BotAction[], kind: BOT_DECISION_KIND) {
  return chooseBotAction(view, legal, match.settings.levels[view.selfPlayerId], kind)
}

/** Schedules a bot's call of 120 or its pass. The bot decides now and acts after a delay. */
function planCall(step: MatchStep, seat: SeatId): void {
  const { match } = step
  if (match.timers.some((timer) => 'seat' in timer && timer.seat === seat)) return
  const view = buildBotView(match, seat)
  const answer = decide(step, view, legalHighAskActions(view), 'HIGH_ASK_INITIAL')
  if (answer?.type === 'CALL_120') {
    const delay = pacedBotDelay('highAskCall', step.pacing)
    schedule(step, delay, { kind: 'computerCall', seat, trumpCardId: answer.trumpCardId })
    return
  }
  // The delay of a pass is random and does not depend on the cards, because it would tell the other players how strong
  // the hand is.
  schedule(step, 1200 + step.random() * 1200, { kind: 'computerPass', seat })
}

function holdsCard(match: MatchState, seat: SeatId, cardId: string | undefined): string | undefined {
  return match.hands[seat].some((card) => card.id === cardId) ? cardId : undefined
}

export function computerCalls(step: MatchStep, seat: SeatId, trumpCardId?: string): void {
  if (step.match.computers[seat]) bid(step, seat, 120, holdsCard(step.match, seat, trumpCardId))
}

export function computerPasses(step: MatchStep, seat: SeatId): void {
  if (step.match.computers[seat]) pass(step, seat)
}

/** Lets the bots bid or pass, one after the other. The first bid ends the round. */
export function computersBid(step: MatchStep): void {
  const { match } = step
  const { phase } = match
  const isCounter = phase === 'HIGH_ASK_COUNTER'
  for (const seat of seatsToHear(match).filter((waiting) => match.computers[waiting])) {
    const view = buildBotView(match, seat)
    const answer = isCounter
      ? decide(step, view, legalCounterActions(view), 'HIGH_ASK_COUNTER')
      : decide(step, view, legalFirstPhaseActions(view), 'FIRST_PHASE_BID')
    if (answer?.type === 'BID' || answer?.type === 'COUNTER_BID') {
      if (!bid(step, seat, answer.value, holdsCard(match, seat, answer.trumpCardId))) return
    }
    if (phase === 'FIRST_ASK_OPEN') bid(step, seat, 60)
    else pass(step, seat)
    if (match.phase !== phase || match.biddingClosed) return
  }
}

export function computerChoosesTrumpMode(step: MatchStep): void {
  const { match } = step
  if (match.computers[match.activePlayer]) startPlay(step, chooseOpenOrClosed(match.hands[match.activePlayer]))
}

export function computerPlays(step: MatchStep): void {
  if (step.match.computers[step.match.activePlayer]) playForSeat(step)
}

/** Plays a card for the active seat. Called for bots, and for human players whose time is up. */
export function playForSeat(step: MatchStep): void {
  const { match } = step
  const seat = match.activePlayer
  const cardId = cardFor(match, seat, match.settings.levels[seat])
  if (cardId) playCard(step, seat, cardId)
}

function cardFor(match: Readonly<MatchState>, seat: SeatId, level: BotLevel): string | null {
  return chooseCard(buildBotView(match, seat), legalCards(match, seat), level)
}

/** Returns the id of one of the legal cards; null only if there are none. */
export function chooseCard(view: BotView, legal: readonly Card[], level: BotLevel): string | null {
  if (legal.length < 2) return legal[0]?.id ?? null
  const actions = legal.map((card): BotAction => ({ type: 'PLAY_CARD', cardId: card.id }))
  const answer = chooseBotAction(view, actions, level, 'PLAY_CARD')
  return answer?.type === 'PLAY_CARD' ? answer.cardId : weakestCard(legal).id
}
