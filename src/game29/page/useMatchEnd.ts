import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { generateDeviceUuid } from '../../accounts/guest/guestDeviceId'
import { claimDueReward } from '../../economy/rewards/useMatchReward'
import type { BotTier } from '../../engine/rules/botNames'
import { PRODUCTS } from '../../shell/product/product'
import { recordMatchEnd } from '../../table/records/recordMatchEnd'
import { keepFinishedMatch, leftMatch } from '../handOff/finishedMatches'
import { kestaniRewardReport, stageKestaniMatchSummary } from '../handOff/matchSummary'
import { kestaniTeamLetter } from '../rules/seats'
import type { KestaniTable } from './kestaniTable'
import { summaryOf } from './matchStory'
import { useServerMatch } from './useServerMatch'

/** How long a match that is over waits for the server's record of it. */
const PATIENCE_MS = 4000

/**
 * Pays a finished match, leaves its story for the summary and goes there. Answers how to go there at once.
 * `historyId` is the one by which the table enters the match into the player's history.
 */
export function useMatchEnd({ match, scene, story, isFinished }: KestaniTable, historyId: string, tier?: BotTier) {
  const navigate = useNavigate()
  const server = useServerMatch(match.matchSeed)
  const [isSettled, setSettled] = useState(false)
  /** The same as `isSettled`, but known at once: a page that is being left is not drawn again. */
  const isPaid = useRef(false)
  const isOver = match.phase === 'MATCH_OVER'

  const settle = () => {
    if (!isOver || isPaid.current) return
    isPaid.current = true
    const { owner } = server
    // Without the server's record the device's word stands, under an id that says which game it was.
    const matchId = server.matchId ?? (owner && `k29-${generateDeviceUuid()}`)
    const summary = summaryOf(match, story, matchId)
    stageKestaniMatchSummary({ ...summary, userId: owner, tier })
    claimDueReward({ ...kestaniRewardReport(summary), owner, enabled: true })
    if (owner) {
      const { matchSeed, matchWinnerTeam, matchPoints: lifePoints } = match
      const result = { matchSeed, winner: matchWinnerTeam ?? 'A', hands: story.hands.length, lifePoints }
      void server.answer().then((recordId) => keepFinishedMatch(owner, { ...result, matchId: recordId }))
    }
    setSettled(true)
  }
  const openSummary = () => {
    settle()
    // The summary takes the place of the table: Back must not deal a new match.
    navigate(PRODUCTS.kestani29.routes.matchSummary, { replace: true })
  }
  const leave = () => {
    settle()
    if (!isOver) leftMatch.write(match.matchSeed)
    // The table enters a match when it shows its end, which comes after the last trick.
    if (isOver && scene)
      recordMatchEnd('kestani29', match.matchPoints, kestaniTeamLetter(match.humanSeat), 'quickplay', historyId)
  }
  const latest = useRef({ settle, openSummary, leave })
  latest.current = { settle, openSummary, leave }

  const isDue = isOver && !isSettled
  const { isPending } = server
  useEffect(() => {
    if (!isDue) return
    const timer = setTimeout(() => latest.current.settle(), isPending ? PATIENCE_MS : 0)
    return () => clearTimeout(timer)
  }, [isDue, isPending])

  // Whoever leaves before the server has answered, or the last trick is taken, has played the match all the same.
  useEffect(() => {
    const leave = () => latest.current.leave()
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
