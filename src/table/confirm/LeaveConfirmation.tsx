import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { onDestinationGone, setLeaveGuard } from '../../shell/history/leaveGuard'
import { hasPreviousPage } from '../../shell/history/pageHistory'
import { useClosesOnBack } from '../../shell/history/useClosesOnBack'
import { useRunningMatch } from '../../shell/hooks/runningMatch'
import { pauseLocalMatches } from '../match/pauseLocalMatches'
import { LeaveMatchDialog } from './LeaveMatchDialog'

interface LeaveConfirmationProps {
  isMatchRunning: boolean
  /** The page to which Back leads if the match is the first page of the visit. */
  lobby: string
}

/** The page to open if the player decides to leave. */
type Destination = { kind: 'previous-page' } | { kind: 'path'; path: string }

/**
 * While a match runs on this device, everything that would end it asks for confirmation first: Back, all links and
 * buttons that leave the table, and the browser's own buttons that reload or close the page.
 */
export function LeaveConfirmation({ isMatchRunning, lobby }: LeaveConfirmationProps) {
  const navigate = useNavigate()
  const [destination, setDestination] = useState<Destination | null>(null)
  const isAsking = destination !== null
  useRunningMatch(isMatchRunning)
  useClosesOnBack(isMatchRunning, () => setDestination({ kind: 'previous-page' }))
  useEffect(() => {
    if (!isMatchRunning) return
    const removeGuard = setLeaveGuard((path) => setDestination({ kind: 'path', path }))
    return () => {
      removeGuard()
      setDestination(null)
    }
  }, [isMatchRunning])
  useEffect(
    () =>
      onDestinationGone((path) =>
        setDestination((asked) => (asked?.kind === 'path' && asked.path === path ? null : asked)),
      ),
    [],
  )
  useEffect(() => (isAsking ? pauseLocalMatches() : undefined), [isAsking])
  if (!isAsking) return null

  const stay = () => setDestination(null)
  const leave = () => {
    if (destination.kind === 'previous-page' && hasPreviousPage()) navigate(-1)
    // Replaces the table in the history, because "back" would start a new match.
    else navigate(destination.kind === 'path' ? destination.path : lobby, { replace: true })
  }
  return <LeaveMatchDialog onStay={stay} onLeave={leave} />
}
