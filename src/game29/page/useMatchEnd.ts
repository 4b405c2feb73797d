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

/** How long the end of a match is delayed if the server has not yet created its record. */
const PATIENCE_MS = 4000

/**
 * Ends a match: claims the reward, saves the log for the summary and opens the summary page. Returns a function that
 * opens the summary at once. `historyId` is the id with which the table records the match in the player's history.
 */
export function useMatchEnd({ match, scene, story, isFinished }: KestaniTable, historyId: string, tier?: BotTier) {
  const navigate = useNavigate()
  const server = useServerMatch(match.matchSeed)
  const [isSettled, setSettled] = useState(false)
  /** The same value as `isSettled`, but available at once: a page that is being left does not render again. */
  const isPaid = useRef(false)
  const isOver = match.phase === 'MATCH_OVER'

  const settle = () => {
    if (!isOver || isPaid.current) return
    isPaid.current = true
    const { owner } = server
    // If the server has no record of the match, the device creates an id. Its prefix tells the backend that there is no
    // record with this id.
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
    // Replaces the table in the history, because "back" would start a new match.
    navigate(PRODUCTS.kestani29.routes.matchSummary, { replace: true })
  }
  const leave = () => {
    settle()
    if (!isOver) leftMatch.write(match.matchSeed)
    // The table records a match when it shows the final result. If the player leaves during the last trick, the match
    // is recorded here.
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

  // If the player leaves the page, the match ends without waiting for the server or the last animation.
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
