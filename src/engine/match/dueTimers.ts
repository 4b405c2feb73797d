/*
 * Carries a match forward as time passes: due timers are taken one by one from the match's list,
 * and the handler of each task changes the match and may schedule the next step. A deal check thus
 * leads to a new deal or to bidding, and the end of the bidding leads to the trump choice or
 * straight to play. All handlers work on the same draft, so each sees what the one before it left
 * behind.
 */
import { type BID_SOURCE, openClosedDecisionOffered } from '../rules/handOutcome'
import { firstAskerAfter } from '../rules/seats'
import { closeBiddingWindow, placeSelectedBid } from './bidding'
import { botCalls, botChoosesTrumpMode, botPasses, botPlaysCard, botsBid, playForSeat, scheduleBots } from './bots'
import { dealCard, sortHands, startHand } from './deal'
import { closeFirstPhase, openBidding } from './firstPhase'
import { closeHighAsk, openHighAsk } from './highAsk'
import { declareInvalid, findInvalidFirstRound, findInvalidFullHands } from './invalidHand'
import { enterPhase, type MatchDraft, schedule, startActionWindow } from './matchDraft'
import { TRUMP_CHOICE_SECONDS } from './matchSettings'
import type { MatchTask, MatchTimer, SimpleTask } from './matchState'
import { startPlay } from './play'
import { closeScorecard, highestBid } from './scoring'
import { castVote, clearTrick, closeVote } from './trickEnd'
import { resolveTrick } from './trickPause'

/** Runs all due timers, earliest first. Each of them may add or cancel others. */
export function runDueTimers(step: MatchDraft): void {
  const { match } = step
  for (;;) {
    // The list is searched again on each pass because a task may have changed it. On equal times
    // the earlier entry wins: with now at 1000 and timers at 900, 700 and 700, both 700s run in
    // list order, then 900.
    const dueTimer = match.timers.reduce<MatchTimer | null>(
      (first, timer) => (timer.atMs <= step.now && (!first || timer.atMs < first.atMs) ? timer : first),
      null,
    )
    if (!dueTimer) return
    // Removed before its task runs, so that the task can schedule the same kind again without the
    // spent timer still in the list.
    match.timers = match.timers.filter((timer) => timer !== dueTimer)
    runTask(step, dueTimer)
    scheduleBots(step)
  }
}

/**
 * Holds the tasks that need only the step. Tasks that carry data, such as a seat, are handled in
 * `runTask`.
 */
const TASK_HANDLERS: Readonly<Record<SimpleTask, (step: MatchDraft) => void>> = {
  dealCard,
  sortHands,
  checkDeal,
  redeal: (step) => startHand(step, { redealt: true }),
  openAsking: openBidding,
  closeFirstPhase,
  openHighAsk,
  closeHighAsk,
  windowEnd: endWindow,
  resolveTrick,
  clearTrick,
  scorecardEnd: closeScorecard,
  voteDeadline: closeVote,
  botsBid,
  botTrumpMode: botChoosesTrumpMode,
  botCard: botPlaysCard,
  bidNoticeEnd: ({ match }) => {
    match.bidNotice = null
  },
  trumpNoticeEnd: ({ match }) => {
    match.trumpNotice = null
  },
}

function runTask(step: MatchDraft, task: MatchTask): void {
  switch (task.kind) {
    case 'decideTrump':
      decideTrump(step, task.source)
      break
    case 'copyVote':
      castVote(step, task.seat, task.decision)
      break
    case 'botCall':
      botCalls(step, task.seat, task.trumpCardId)
      break
    case 'botPass':
      botPasses(step, task.seat)
      break
    default:
      TASK_HANDLERS[task.kind](step)
  }
}

function checkDeal(step: MatchDraft): void {
  const { match } = step
  const isFirstRound = match.phase === 'DEAL_FIRST_4'
  const invalid = isFirstRound ? findInvalidFirstRound(match) : findInvalidFullHands(match)
  // An invalid hand schedules no bidding; `declareInvalid` schedules the redeal instead.
  if (invalid) {
    declareInvalid(step, invalid)
  } else if (isFirstRound) {
    const { newHand, redeal } = match.settings.openBiddingMs
    schedule(step, match.redealt ? redeal : newHand, 'openAsking')
  } else {
    schedule(step, 0, 'openHighAsk', match.bidNotice?.untilMs)
  }
}

function endWindow(step: MatchDraft): void {
  const { match } = step
  // A bid still being picked comes first. Unless `placeSelectedBid` returns null, the default for
  // the phase follows.
  if (match.pick && placeSelectedBid(step) === null) return
  if (match.phase === 'PLAYING') playForSeat(step)
  else if (match.phase === 'OPEN_CLOSED_DECISION') startPlay(step, 'CLOSED')
  else closeBiddingWindow(step)
}

function decideTrump(step: MatchDraft, source: BID_SOURCE): void {
  const { match } = step
  const { dealer } = match
  const bid = highestBid(match)
  if (!bid) return
  // Without an offered choice, play starts closed at once. With one, `endWindow` also falls back
  // to closed when time runs out.
  if (!openClosedDecisionOffered({ dealer, finalBidder: bid.player, finalBid: bid.value, phase: source })) {
    startPlay(step, 'CLOSED')
    return
  }
  match.activePlayer = firstAskerAfter(dealer)
  enterPhase(step, 'OPEN_CLOSED_DECISION')
  startActionWindow(step, TRUMP_CHOICE_SECONDS)
}
