import type { PhaseEvent, PhaseSource } from './backendPhase'
import {
  applyBracketChange,
  applyMatchChange,
  LIVE_BRACKET_INITIAL_STATE,
  type LiveBracketState,
  liveBracketErrorText,
} from './liveBracketState'

const RETRY_AFTER_MS = 5000

/**
 * Loads a phase and keeps it up to date. Returns a function that stops the updates.
 * All rows are loaded again whenever the channel connects, because it does not report earlier changes. Changes that are
 * reported during this request are applied to the loaded rows.
 */
export function subscribeToPhase(
  source: PhaseSource,
  show: (state: LiveBracketState) => void,
  { skipRealtime = false } = {},
): () => void {
  let state: LiveBracketState = LIVE_BRACKET_INITIAL_STATE
  let isStopped = false
  let retryTimer: ReturnType<typeof setTimeout> | undefined
  /** Number of the latest request. Responses to older requests are ignored. */
  let requestCount = 0
  let rowsRequest = 0
  let leaderboardRequest = 0
  let isLoadingLeaderboard = false
  let isLeaderboardStale = false
  const eventsSinceRequest = new Map<number, PhaseEvent[]>()

  function changeState(changes: Partial<LiveBracketState>) {
    state = { ...state, ...changes, lastUpdatedAt: Date.now() }
    show(state)
  }

  async function load() {
    requestCount += 1
    const number = requestCount
    const newerEvents: PhaseEvent[] = []
    eventsSinceRequest.set(number, newerEvents)
    clearTimeout(retryTimer)
    try {
      const rows = await source.load()
      if (isStopped || state.status === 'error' || number < rowsRequest) return
      rowsRequest = number
      const leaderboard = number > leaderboardRequest ? rows.leaderboard : state.leaderboard
      leaderboardRequest = Math.max(leaderboardRequest, number)
      const loadedState: LiveBracketState = { ...state, ...rows, leaderboard, status: 'subscribed', error: null }
      changeState(newerEvents.reduce(applyPhaseEvent, loadedState))
    } catch (failure) {
      if (isStopped || state.status === 'error' || number < rowsRequest) return
      const error = liveBracketErrorText(failure)
      if (rowsRequest === 0) {
        changeState({ ...LIVE_BRACKET_INITIAL_STATE, status: 'error', error })
      } else {
        // Changes may have been missed, so the status is "polling" until the rows are loaded again.
        changeState({ status: 'polling', error })
        retryTimer = setTimeout(load, RETRY_AFTER_MS)
      }
    } finally {
      eventsSinceRequest.delete(number)
    }
  }

  /**
   * Loads the leaderboard. A match result changes many rows at once, so all changes reported during a request cause
   * only one more request.
   */
  async function loadLeaderboard() {
    isLeaderboardStale = true
    if (isLoadingLeaderboard) return
    isLoadingLeaderboard = true
    while (isLeaderboardStale && !isStopped) {
      isLeaderboardStale = false
      requestCount += 1
      const number = requestCount
      const leaderboard = await source.loadLeaderboard().catch(() => undefined)
      if (isStopped || !leaderboard || number < leaderboardRequest) continue
      leaderboardRequest = number
      changeState({ leaderboard })
    }
    isLoadingLeaderboard = false
  }

  function listener(event: PhaseEvent) {
    if (isStopped) return
    if (event.about === 'leaderboard') {
      void loadLeaderboard()
    } else if (event.about === 'channel') {
      if (state.status === 'error') return
      if (event.report === 'joined') {
        // Until the first rows are loaded, the status stays "loading".
        if (rowsRequest > 0) changeState({ status: 'subscribed' })
        void load()
      } else {
        changeState({ status: rowsRequest > 0 ? 'polling' : state.status, error: event.error ?? state.error })
      }
    } else {
      for (const list of eventsSinceRequest.values()) list.push(event)
      changeState(applyPhaseEvent(state, event))
    }
  }

  changeState({ status: 'loading' })
  void load()
  const unsubscribe = skipRealtime ? undefined : source.subscribe(listener)
  return () => {
    isStopped = true
    clearTimeout(retryTimer)
    unsubscribe?.()
  }
}

function applyPhaseEvent(state: LiveBracketState, event: PhaseEvent): LiveBracketState {
  if (event.about === 'bracket') return applyBracketChange(state, event.change)
  if (event.about === 'match') return applyMatchChange(state, event.change)
  return state
}
