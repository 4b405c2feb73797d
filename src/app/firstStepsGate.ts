import { useState } from 'react'
import { useLocation } from 'react-router'
import { firstStepsBefore } from './initialRedirect'

type Address = Parameters<typeof firstStepsBefore>[0]

/** Both lead on to the lobby or a match without being finished, or without the gift. */
const LEFT_HALF_WAY = ['/onboarding', '/learn-304/tutorial']

type Visit = Address & {
  /** Has left the first steps half-way, and is not asked again before the next visit. */
  isLetGo: boolean
  firstSteps: string | null
}

/** The first address of a visit is led on before any page is drawn. */
export const beginVisit = ({ pathname, search }: Address): Visit => ({
  pathname,
  search,
  isLetGo: false,
  firstSteps: null,
})

export function continueVisit(visit: Visit, { pathname, search }: Address): Visit {
  const firstSteps = firstStepsBefore({ pathname, search })
  const isLetGo = visit.isLetGo || (firstSteps !== null && LEFT_HALF_WAY.includes(visit.pathname))
  return { pathname, search, isLetGo, firstSteps: isLetGo ? null : firstSteps }
}

/** Leads somebody new to the first steps before the lobby and before a match alone, from whichever page they come. */
export function useFirstStepsGate(): string | null {
  const address = useLocation()
  const [visit, setVisit] = useState(() => beginVisit(address))
  if (visit.pathname !== address.pathname || visit.search !== address.search) setVisit(continueVisit(visit, address))
  return visit.firstSteps
}
