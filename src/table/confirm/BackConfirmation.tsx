import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { hasPreviousPage } from '../../shell/history/pageHistory'
import { useClosesOnBack } from '../../shell/history/useClosesOnBack'
import { useRunningMatch } from '../../shell/hooks/runningMatch'
import { pauseLocalMatches } from '../match/pauseLocalMatches'
import { LeaveMatchDialog } from './LeaveMatchDialog'

interface BackConfirmationProps {
  isMatchRunning: boolean
  /** The page to open if the match is the first page of the visit. */
  lobby: string
}

/** While a match runs on this device, Back asks for confirmation instead of leaving the page. */
export function BackConfirmation({ isMatchRunning, lobby }: BackConfirmationProps) {
  const navigate = useNavigate()
  const [isAsking, setAsking] = useState(false)
  useRunningMatch(isMatchRunning)
  useClosesOnBack(isMatchRunning, () => setAsking(true))
  useEffect(() => (isAsking ? pauseLocalMatches() : undefined), [isAsking])
  if (!isAsking) return null

  const stay = () => setAsking(false)
  const leave = () => (hasPreviousPage() ? navigate(-1) : navigate(lobby, { replace: true }))
  return <LeaveMatchDialog onStay={stay} onLeave={leave} />
}
