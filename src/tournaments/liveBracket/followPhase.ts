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
 * Reads a phase and keeps it as the backend has it. Answers how to stop. Whenever the channel is joined the rows are read
 * (again): nobody tells what has changed before that. News that comes while they are read is younger than the answer.
 */
export function followPhase(
  source: PhaseSource,
  show: (state: LiveBracketState) => void,
  { skipRealtime = false } = {},
): () => void {
  let state: LiveBracketState = LIVE_BRACKET_INITIAL_STATE
  let isStopped = false
  let again: ReturnType<typeof setTimeout> | undefined
  /** Counts the questions, so that no answer replaces that of a later one. */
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
        // What is shown may have missed something: it is not called live until it has been read again.
        set({ status: 'polling', error })
        again = setTimeout(load, AGAIN_AFTER_MS)
      }
    } finally {
      sinceAsked.delete(number)
    }
  }

  /** A single result moves many places: their news share a question. */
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
        // Before the first answer nobody knows whether there is a bracket.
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
