import type { BOT_DECISION_KIND, BotAction, BotLevel } from '../players/botActions'
import { chooseOpenOrClosed } from '../players/botBidding'
import { pacedBotDelay } from '../players/botPacing'
import type { BotView } from '../players/botView'
import { chooseBotAction } from '../players/chooseBotAction'
import { legalCounterActions, legalFirstPhaseActions, legalHighAskActions } from '../players/legalBotBids'
import { type Card, weakestCard } from '../rules/cards'
import type { SeatId } from '../rules/seats'
import { bid, pass } from './bidding'
import { seatsYetToBid } from './biddingRights'
import { buildBotView } from './buildBotView'
import { isScheduled, type MatchDraft, schedule } from './matchDraft'
import type { MatchState } from './matchState'
import { legalCards, playCard, startPlay } from './play'

const BIDDING_DELAYS: Partial<Record<MatchState['phase'], 'firstPhaseBid' | 'highAskCounter'>> = {
  FIRST_ASK_OPEN: 'firstPhaseBid',
  FIRST_OUTBID: 'firstPhaseBid',
  HIGH_ASK_COUNTER: 'highAskCounter',
}

/**
 * Schedules the next action of every bot that may act. Runs after each update, because a bot can take over a seat in
 * the middle of a hand.
 */
export function scheduleBots(step: MatchDraft): void {
  const { match } = step
  const { phase, bots } = match
  const waitingFor = seatsYetToBid(match).filter((seat) => bots[seat])
  const delayKind = BIDDING_DELAYS[phase]
  if (delayKind) {
    if (waitingFor.length > 0 && !isScheduled(match, 'botsBid')) {
      schedule(step, pacedBotDelay(delayKind, step.pacing), 'botsBid')
    }
  } else if (phase === 'HIGH_ASK_INITIAL') {
    for (const seat of waitingFor) scheduleCall(step, seat)
  } else if (phase === 'OPEN_CLOSED_DECISION') {
    if (bots[match.activePlayer] && !isScheduled(match, 'botTrumpMode')) {
      schedule(step, pacedBotDelay('openOrClosed', step.pacing), 'botTrumpMode')
    }
  } else if (phase === 'PLAYING' && bots[match.activePlayer] && !isScheduled(match, 'botCard')) {
    const delay = pacedBotDelay('playCard', step.pacing)
    schedule(step, delay, 'botCard', match.trumpNotice?.untilMs)
  }
}

function chooseAction(
  { match }: MatchDraft,
  view: BotView,
  legalActions: readonly BotAction[],
  kind: BOT_DECISION_KIND,
) {
  return chooseBotAction(view, legalActions, match.settings.levels[view.selfPlayerId], kind)
}

/** Schedules a bot's call of 120 or its pass. The bot decides now and acts after a delay. */
function scheduleCall(step: MatchDraft, seat: SeatId): void {
  const { match } = step
  if (match.timers.some((timer) => 'seat' in timer && timer.seat === seat)) return
  const view = buildBotView(match, seat)
  const result = chooseAction(step, view, legalHighAskActions(view), 'HIGH_ASK_INITIAL')
  if (result?.type === 'CALL_120') {
    const delay = pacedBotDelay('highAskCall', step.pacing)
    schedule(step, delay, { kind: 'botCall', seat, trumpCardId: result.trumpCardId })
    return
  }
  // The delay of a pass is random. If it depended on the cards, the other players could guess how strong the hand is.
  schedule(step, 1200 + step.random() * 1200, { kind: 'botPass', seat })
}

function cardIdIfHeld(match: MatchState, seat: SeatId, cardId: string | undefined): string | undefined {
  return match.hands[seat].some((card) => card.id === cardId) ? cardId : undefined
}

export function botCalls(step: MatchDraft, seat: SeatId, trumpCardId?: string): void {
  if (step.match.bots[seat]) bid(step, seat, 120, cardIdIfHeld(step.match, seat, trumpCardId))
}

export function botPasses(step: MatchDraft, seat: SeatId): void {
  if (step.match.bots[seat]) pass(step, seat)
}

/** Lets the bots bid or pass, one after the other, until one of them has bid. */
export function botsBid(step: MatchDraft): void {
  const { match } = step
  const { phase } = match
  const isCounter = phase === 'HIGH_ASK_COUNTER'
  for (const seat of seatsYetToBid(match).filter((botSeat) => match.bots[botSeat])) {
    const view = buildBotView(match, seat)
    const result = isCounter
      ? chooseAction(step, view, legalCounterActions(view), 'HIGH_ASK_COUNTER')
      : chooseAction(step, view, legalFirstPhaseActions(view), 'FIRST_PHASE_BID')
    if (result?.type === 'BID' || result?.type === 'COUNTER_BID') {
      if (!bid(step, seat, result.value, cardIdIfHeld(match, seat, result.trumpCardId))) return
    }
    if (phase === 'FIRST_ASK_OPEN') bid(step, seat, 60)
    else pass(step, seat)
    if (match.phase !== phase || match.biddingClosed) return
  }
}

/**
 * Chooses an open or a closed trump. Only elite bots draw the trumps of the other team at once; the others win far more
 * often while the trump is hidden.
 */
export function botChoosesTrumpMode(step: MatchDraft): void {
  const { activePlayer, bots, hands, settings } = step.match
  if (!bots[activePlayer]) return
  startPlay(step, settings.levels[activePlayer] === 3 ? chooseOpenOrClosed(hands[activePlayer]) : 'CLOSED')
}

export function botPlaysCard(step: MatchDraft): void {
  if (step.match.bots[step.match.activePlayer]) playForSeat(step)
}

/** Plays a card for the active seat. Called for bots, and for human players whose time is up. */
export function playForSeat(step: MatchDraft): void {
  const { match } = step
  const seat = match.activePlayer
  const cardId = chooseBotCard(match, seat, match.settings.levels[seat])
  if (cardId) playCard(step, seat, cardId)
}

function chooseBotCard(match: Readonly<MatchState>, seat: SeatId, level: BotLevel): string | null {
  return chooseCard(buildBotView(match, seat), legalCards(match, seat), level)
}

/** Returns the id of one of the legal cards; null only if there are none. */
export function chooseCard(view: BotView, legal: readonly Card[], level: BotLevel): string | null {
  if (legal.length < 2) return legal[0]?.id ?? null
  const actions = legal.map((card): BotAction => ({ type: 'PLAY_CARD', cardId: card.id }))
  const result = chooseBotAction(view, actions, level, 'PLAY_CARD')
  return result?.type === 'PLAY_CARD' ? result.cardId : weakestCard(legal).id
}
