import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { LazyDialog } from '../../shell/controls/LazyPart'
import { preloadedComponent } from '../../shell/controls/lazyComponent'
import { goInHistory, hasPreviousPage } from '../../shell/history/pageHistory'
import { useClosesOnBack } from '../../shell/history/useClosesOnBack'
import { useRunningMatch } from '../../shell/hooks/runningMatch'
import { pauseLocalMatches } from '../match/pauseLocalMatches'

const LEAVE_DIALOG = preloadedComponent(() => import('./LeaveMatchDialog').then((m) => m.LeaveMatchDialog))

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
  const leave = () => (hasPreviousPage() ? goInHistory(-1) : navigate(lobby, { replace: true }))
  return <LazyDialog code={LEAVE_DIALOG} onDismiss={stay} props={{ onStay: stay, onLeave: leave }} />
}
