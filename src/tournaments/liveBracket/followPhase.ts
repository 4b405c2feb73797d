import type { PhaseNews, PhaseSource } from './backendPhase'
import {
  applyBracketChange,
  applyMatchChange,
  LIVE_BRACKET_INITIAL_STATE,
  type LiveBracketState,
  liveBracketErrorText,
} from './liveBracketState'

const AGAIN_AFTER_MS = 5000

/**
 * Loads a phase and keeps it up to date. Returns a function that stops the updates. The channel does not report changes
 * from before it connected, so all rows are loaded again after each connection. Changes reported while rows are loading
 * are then applied to the loaded rows.
 */
export function followPhase(
  source: PhaseSource,
  show: (state: LiveBracketState) => void,
  { skipRealtime = false } = {},
): () => void {
  let state: LiveBracketState = LIVE_BRACKET_INITIAL_STATE
  let isStopped = false
  let again: ReturnType<typeof setTimeout> | undefined
  /** Number of the latest request. Responses to older requests are ignored. */
  let asked = 0
  let rowsFrom = 0
  let leaderboardFrom = 0
  let isRanking = false
  let isRankingStale = false
  const sinceAsked = new Map<number, PhaseNews[]>()

  function set(changes: Partial<LiveBracketState>) {
    state = { ...state, ...changes, lastUpdatedAt: Date.now() }
    show(state)
  }

  async function load() {
    asked += 1
    const number = asked
    const meanwhile: PhaseNews[] = []
    sinceAsked.set(number, meanwhile)
    clearTimeout(again)
    try {
      const rows = await source.load()
      if (isStopped || state.status === 'error' || number < rowsFrom) return
      rowsFrom = number
      const leaderboard = number > leaderboardFrom ? rows.leaderboard : state.leaderboard
      leaderboardFrom = Math.max(leaderboardFrom, number)
      const loaded: LiveBracketState = { ...state, ...rows, leaderboard, status: 'subscribed', error: null }
      set(meanwhile.reduce(withNews, loaded))
    } catch (failure) {
      if (isStopped || state.status === 'error' || number < rowsFrom) return
      const error = liveBracketErrorText(failure)
      if (rowsFrom === 0) {
        set({ ...LIVE_BRACKET_INITIAL_STATE, status: 'error', error })
      } else {
        // Changes may have been missed, so the status is "polling" until the rows are loaded again.
        set({ status: 'polling', error })
        again = setTimeout(load, AGAIN_AFTER_MS)
      }
    } finally {
      sinceAsked.delete(number)
    }
  }

  /**
   * Loads the leaderboard. A match result changes many rows at once, so all changes reported during a request cause
   * only one more request.
   */
  async function loadLeaderboard() {
    isRankingStale = true
    if (isRanking) return
    isRanking = true
    while (isRankingStale && !isStopped) {
      isRankingStale = false
      asked += 1
      const number = asked
      const leaderboard = await source.loadLeaderboard().catch(() => undefined)
      if (isStopped || !leaderboard || number < leaderboardFrom) continue
      leaderboardFrom = number
      set({ leaderboard })
    }
    isRanking = false
  }

  function hear(news: PhaseNews) {
    if (isStopped) return
    if (news.about === 'leaderboard') {
      void loadLeaderboard()
    } else if (news.about === 'channel') {
      if (state.status === 'error') return
      if (news.report === 'joined') {
        // Until the first rows are loaded, the status stays "loading".
        if (rowsFrom > 0) set({ status: 'subscribed' })
        void load()
      } else {
        set({ status: rowsFrom > 0 ? 'polling' : state.status, error: news.error ?? state.error })
      }
    } else {
      for (const list of sinceAsked.values()) list.push(news)
      set(withNews(state, news))
    }
  }

  set({ status: 'loading' })
  void load()
  const stopFollowing = skipRealtime ? undefined : source.follow(hear)
  return () => {
    isStopped = true
    clearTimeout(again)
    stopFollowing?.()
  }
}

function withNews(state: LiveBracketState, news: PhaseNews): LiveBracketState {
  if (news.about === 'bracket') return applyBracketChange(state, news.change)
  if (news.about === 'match') return applyMatchChange(state, news.change)
  return state
}
