import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { generateDeviceUuid } from '../../accounts/guest/guestDeviceId'
import { postponeLevelUp } from '../../economy/progression/paidLevels'
import { claimFinishedMatchReward } from '../../economy/rewards/useMatchReward'
import type { BotTier } from '../../engine/rules/botNames'
import { PRODUCTS } from '../../shell/product/product'
import { recordMatchEnd } from '../../table/records/recordMatchEnd'
import { abandonedMatch, saveFinishedMatch } from '../handOff/finishedMatches'
import { kestaniRewardReport, stageKestaniMatchSummary } from '../handOff/matchSummary'
import { kestaniTeamLetter } from '../rules/seats'
import type { KestaniTable } from './kestaniTable'
import { summaryOf } from './matchLog'
import { useServerMatch } from './useServerMatch'

/** The longest time in ms that a finished match waits for the server to create its record. */
const TIMEOUT_MS = 4000

/**
 * Ends a match: claims the reward, saves the log for the summary and opens the summary page. Returns a function that
 * opens the summary at once. `historyId` is the id with which the table records the match in the player's history.
 */
export function useMatchEnd({ match, scene, log, isFinished }: KestaniTable, historyId: string, tier?: BotTier) {
  const navigate = useNavigate()
  const server = useServerMatch(match.matchSeed)
  const [isRewardClaimed, setRewardClaimed] = useState(false)
  /**
   * The same value as `isRewardClaimed`, but up to date without a render, because a page that is being left does not
   * render again.
   */
  const isRewardClaimedNow = useRef(false)
  const isOver = match.phase === 'MATCH_OVER'

  const finishMatch = () => {
    if (!isOver || isRewardClaimedNow.current) return
    isRewardClaimedNow.current = true
    const { owner } = server
    // If the server has no record of the match, the device creates an id. Its prefix tells the backend that there is no
    // record with this id.
    const matchId = server.matchId ?? (owner && `k29-${generateDeviceUuid()}`)
    const summary = summaryOf(match, log, matchId)
    stageKestaniMatchSummary({ ...summary, userId: owner, tier })
    if (owner && matchId) postponeLevelUp(matchId)
    claimFinishedMatchReward({ ...kestaniRewardReport(summary), owner, enabled: true })
    if (owner) {
      const { matchSeed, matchWinnerTeam, matchPoints: lifePoints } = match
      const result = { matchSeed, winner: matchWinnerTeam ?? 'A', hands: log.hands.length, lifePoints }
      void server.waitForRecordId().then((recordId) => saveFinishedMatch(owner, { ...result, matchId: recordId }))
    }
    setRewardClaimed(true)
  }
  const openSummary = () => {
    finishMatch()
    // Replaces the table in the browser history, because the Back button would start a new match.
    navigate(PRODUCTS.kestani29.routes.matchSummary, { replace: true })
  }
  const leave = () => {
    finishMatch()
    if (!isOver) abandonedMatch.write(match.matchSeed)
    // The table records a match when it shows the final result. If the player leaves during the last trick, the match
    // is recorded here.
    if (isOver && scene)
      recordMatchEnd('kestani29', match.matchPoints, kestaniTeamLetter(match.humanSeat), 'quickplay', historyId)
  }
  const latest = useRef({ finishMatch, openSummary, leave })
  latest.current = { finishMatch, openSummary, leave }

  const isRewardDue = isOver && !isRewardClaimed
  const { isPending } = server
  useEffect(() => {
    if (!isRewardDue) return
    const timer = setTimeout(() => latest.current.finishMatch(), isPending ? TIMEOUT_MS : 0)
    return () => clearTimeout(timer)
  }, [isRewardDue, isPending])

  // If the player leaves the page, a finished match is saved without waiting for the server or the last animation. An
  // unfinished match is stored as abandoned.
  useEffect(() => {
    const leave = () => latest.current.leave()
    window.addEventListener('pagehide', leave)
    return () => {
      window.removeEventListener('pagehide', leave)
      leave()
    }
  }, [])

  const canOpenSummary = isFinished && isRewardClaimed
  useEffect(() => {
    if (canOpenSummary) latest.current.openSummary()
  }, [canOpenSummary])

  return openSummary
}
