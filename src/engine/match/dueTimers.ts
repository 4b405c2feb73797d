import { type BID_SOURCE, openClosedDecisionOffered } from '../rules/handOutcome'
import { firstAskerAfter } from '../rules/seats'
import { closeAsking, commitPick } from './bidding'
import {
  computerCalls,
  computerChoosesTrumpMode,
  computerPasses,
  computerPlays,
  computersBid,
  planComputers,
  playForSeat,
} from './computers'
import { dealCard, sortHands, startHand } from './deal'
import { closeFirstPhase, openAsking } from './firstPhase'
import { closeHighAsk, openHighAsk } from './highAsk'
import { declareInvalid, findInvalidFirstRound, findInvalidFullHands } from './invalidHand'
import { TRUMP_CHOICE_SEC } from './matchSettings'
import type { MatchTask, MatchTimer, PlainTask } from './matchState'
import { enterPhase, type MatchStep, openWindow, schedule } from './matchStep'
import { startPlay } from './play'
import { leaveScorecard, standingBid } from './scoring'
import { castVote, clearTrick, closeVote } from './trickEnd'
import { resolveTrick } from './trickPause'

/** Runs all due timers, earliest first. Each of them may add or cancel others. */
export function runDueTimers(step: MatchStep): void {
  const { match } = step
  for (;;) {
    const due = match.timers.reduce<MatchTimer | null>(
      (first, timer) => (timer.atMs <= step.now && (!first || timer.atMs < first.atMs) ? timer : first),
      null,
    )
    if (!due) return
    match.timers = match.timers.filter((timer) => timer !== due)
    perform(step, due)
    planComputers(step)
  }
}

const STEPS: Readonly<Record<PlainTask, (step: MatchStep) => void>> = {
  dealCard,
  sortHands,
  checkDeal,
  redeal: (step) => startHand(step, { redealt: true }),
  openAsking,
  closeFirstPhase,
  openHighAsk,
  closeHighAsk,
  windowEnd: endWindow,
  resolveTrick,
  clearTrick,
  scorecardEnd: leaveScorecard,
  voteDeadline: closeVote,
  computersBid,
  computerTrumpMode: computerChoosesTrumpMode,
  computerCard: computerPlays,
  bidNoticeEnd: ({ match }) => {
    match.bidNotice = null
  },
  trumpNoticeEnd: ({ match }) => {
    match.trumpNotice = null
  },
}

function perform(step: MatchStep, task: MatchTask): void {
  switch (task.kind) {
    case 'decideTrump':
      decideTrump(step, task.source)
      break
    case 'copyVote':
      castVote(step, task.seat, task.decision)
      break
    case 'computerCall':
      computerCalls(step, task.seat, task.trumpCardId)
      break
    case 'computerPass':
      computerPasses(step, task.seat)
      break
    default:
      STEPS[task.kind](step)
  }
}

function checkDeal(step: MatchStep): void {
  const { match } = step
  const isFirstRound = match.phase === 'DEAL_FIRST_4'
  const invalid = isFirstRound ? findInvalidFirstRound(match) : findInvalidFullHands(match)
  if (invalid) {
    declareInvalid(step, invalid)
  } else if (isFirstRound) {
    const { newHand, redeal } = match.settings.openAskingMs
    schedule(step, match.redealt ? redeal : newHand, 'openAsking')
  } else {
    schedule(step, 0, 'openHighAsk', match.bidNotice?.untilMs)
  }
}

function endWindow(step: MatchStep): void {
  const { match } = step
  if (match.pick && commitPick(step) === null) return
  if (match.phase === 'PLAYING') playForSeat(step)
  else if (match.phase === 'OPEN_CLOSED_DECISION') startPlay(step, 'CLOSED')
  else closeAsking(step)
}

function decideTrump(step: MatchStep, source: BID_SOURCE): void {
  const { match } = step
  const { dealer } = match
  const bid = standingBid(match)
  if (!bid) return
  if (!openClosedDecisionOffered({ dealer, finalBidder: bid.player, finalBid: bid.value, phase: source })) {
    startPlay(step, 'CLOSED')
    return
  }
  match.activePlayer = firstAskerAfter(dealer)
  enterPhase(step, 'OPEN_CLOSED_DECISION')
  openWindow(step, TRUMP_CHOICE_SEC)
}
