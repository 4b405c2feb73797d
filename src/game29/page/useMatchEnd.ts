import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { claimDueReward } from '../../economy/rewards/useMatchReward'
import type { BotTier } from '../../engine/rules/botNames'
import { PRODUCTS } from '../../shell/product/product'
import { newMatchId } from '../../table/match/newMatchId'
import { keepFinishedMatch } from '../handOff/finishedMatches'
import { kestaniRewardReport, stageKestaniMatchSummary } from '../handOff/matchSummary'
import type { KestaniTable } from './kestaniTable'
import { summaryOf } from './matchStory'
import { useServerMatch } from './useServerMatch'

/** How long a match that is over waits for the server's record of it. */
const PATIENCE_MS = 4000

/** Pays a finished match, leaves its story for the summary and goes there. Answers how to go there at once. */
export function useMatchEnd({ match, story, isFinished }: KestaniTable, tier?: BotTier) {
  const navigate = useNavigate()
  const server = useServerMatch(match.matchSeed)
  const [isSettled, setSettled] = useState(false)
  /** At once, since a page that is being left is not drawn again. */
  const isPaid = useRef(false)
  const isOver = match.phase === 'MATCH_OVER'

  const settle = () => {
    if (!isOver || isPaid.current) return
    isPaid.current = true
    const { userId } = server
    // Without the server's record the device's word stands, as for a match of 304.
    const matchId = server.matchId ?? (userId && newMatchId())
    const summary = summaryOf(match, story, matchId)
    stageKestaniMatchSummary({ ...summary, userId, tier })
    claimDueReward({
      ...kestaniRewardReport(summary),
      isSignedIn: userId !== null,
      authUserId: userId,
      enabled: true,
    })
    if (userId) {
      const { matchSeed, matchWinnerTeam, matchPoints: lifePoints } = match
      const result = { matchSeed, winner: matchWinnerTeam ?? 'A', hands: story.hands.length, lifePoints }
      void server.answer().then((recordId) => keepFinishedMatch(userId, { ...result, matchId: recordId }))
    }
    setSettled(true)
  }
  const openSummary = () => {
    settle()
    navigate(PRODUCTS.kestani29.routes.matchSummary)
  }
  const latest = useRef({ settle, openSummary })
  latest.current = { settle, openSummary }

  const isDue = isOver && !isSettled
  const { isPending } = server
  useEffect(() => {
    if (!isDue) return
    const timer = setTimeout(() => latest.current.settle(), isPending ? PATIENCE_MS : 0)
    return () => clearTimeout(timer)
  }, [isDue, isPending])

  // Whoever leaves before the server has answered is paid all the same.
  useEffect(() => {
    const leave = () => latest.current.settle()
    window.addEventListener('pagehide', leave)
    return () => {
      window.removeEventListener('pagehide', leave)
      leave()
    }
  }, [])

  const mayGo = isFinished && isSettled
  useEffect(() => {
    if (mayGo) latest.current.openSummary()
  }, [mayGo])

  return openSummary
}
