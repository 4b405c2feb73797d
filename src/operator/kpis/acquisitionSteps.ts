/*
 * Builds the acquisition funnel from one snapshot: fixed steps, each with a percentage relative to
 * new sign-ups. Without a snapshot the steps are still returned, just without values, so a caller
 * can draw the funnel before the first response.
 */
import type { FounderKpiSnapshot } from './founderKpiSnapshot'

export type FunnelStep = {
  id: string
  label: string
  value?: number
  hint?: string
  /** Share of all sign-ups; `undefined` without any sign-up. */
  percent?: number
  isAnchor?: boolean
}

/** Returns the steps from the installation to the first purchase. */
export function acquisitionSteps(snapshot: FounderKpiSnapshot | undefined): FunnelStep[] {
  const steps: FunnelStep[] = [
    { id: 'install', label: 'Installs', hint: 'Not counted yet, see below.' },
    { id: 'signup', label: 'New signups', value: snapshot?.new_signups, isAnchor: true },
    {
      id: 'activated',
      label: 'Activated',
      value: snapshot?.signups_who_became_active,
      hint: 'Signed up AND played ≥ 1 match in the window.',
    },
    {
      id: 'match',
      label: 'Played a match',
      value: snapshot?.matches_completed,
      hint: 'Counts every completed match, so it can exceed 100%.',
    },
    { id: 'paid', label: 'First paid IAP', value: snapshot?.paying_users },
  ]
  // An unknown count and 0 are both falsy, so neither is used as a divisor. With 2 sign-ups, 5
  // matches give 250.
  const signups = snapshot?.new_signups
  return steps.map((step) => ({
    ...step,
    percent: signups && step.value !== undefined ? (100 * step.value) / signups : undefined,
  }))
}
