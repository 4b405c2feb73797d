import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { useMatchReward } from '../../economy/rewards/useMatchReward'
import { PRODUCTS } from '../../shell/product/product'
import { newMatchId } from '../../table/match/newMatchId'
import { kestaniRewardReport, stageKestaniMatchSummary } from '../handOff/matchSummary'
import type { KestaniTable } from './kestaniTable'
import { localOutcome, summaryOf } from './matchStory'
import { closeServerMatch } from './serverMatch'
import { useServerMatch } from './useServerMatch'

/** How long a match that is over waits for the server's record of it. */
const PATIENCE_MS = 4000

/** Pays a finished match, leaves its story for the summary and goes there. Answers how to go there at once. */
export function useMatchEnd({ match, story, isFinished }: KestaniTable) {
  const navigate = useNavigate()
  const server = useServerMatch(match.matchSeed)
  const { userId, isPending } = server
  /** What the match is paid as: decided once, so that it is paid once. None for a guest. */
  const [paidAs, decide] = useState<string | null>()
  const isUndecided = match.phase === 'MATCH_OVER' && paidAs === undefined

  const settle = () => {
    // Without the server's record the device's word stands, as for a match of 304.
    const matchId = server.matchId ?? (userId && newMatchId())
    if (server.matchId) closeServerMatch(server.matchId, match, story.hands.length)
    stageKestaniMatchSummary(summaryOf(match, story, matchId))
    decide(matchId)
  }
  const openSummary = () => {
    if (isUndecided) settle()
    navigate(PRODUCTS.kestani29.routes.matchSummary)
  }
  const latest = useRef({ settle, openSummary })
  latest.current = { settle, openSummary }

  useEffect(() => {
    if (!isUndecided) return
    const timer = setTimeout(() => latest.current.settle(), isPending ? PATIENCE_MS : 0)
    return () => clearTimeout(timer)
  }, [isUndecided, isPending])

  const mayGo = isFinished && paidAs !== undefined
  useEffect(() => {
    if (mayGo) latest.current.openSummary()
  }, [mayGo])

  useMatchReward({
    ...kestaniRewardReport({ matchId: paidAs ?? null, hands: story.hands, outcome: localOutcome(match) }),
    isSignedIn: userId !== null,
    authUserId: userId,
    enabled: typeof paidAs === 'string',
  })
  return openSummary
}
