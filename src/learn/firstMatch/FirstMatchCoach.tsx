import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { Button } from '../../shell/controls/Button'
import { isAtOrBelow } from '../../shell/product/isAtOrBelow'
import { isOnboardingDone } from '../onboarding/onboardingRecord'
import { dismissCoachForever, recordCoachShown, shouldShowCoachPerStorage } from './firstMatchRecord'
import { FIRST_MATCH_TIPS } from './firstMatchTips'
import './FirstMatchCoach.css'

const COACH_ROUTES = ['/game', '/play']
export const COACH_TIP_INTERVAL_MS = 9000

const isWanted = (path: string) => isAtOrBelow(path, COACH_ROUTES) && isOnboardingDone() && shouldShowCoachPerStorage()

/** The tip on show, if any. A run of game pages is one visit, and counts once. */
function useFirstMatchTip() {
  const { pathname } = useLocation()
  const [tip, setTip] = useState<number | null>(null)
  const isCounted = useRef(false)

  useEffect(() => {
    const isShown = isWanted(pathname)
    setTip(isShown ? 0 : null)
    if (isShown && !isCounted.current) recordCoachShown()
    isCounted.current = isShown
  }, [pathname])

  useEffect(() => {
    if (tip === null) return
    const timer = setTimeout(() => setTip(tipAfter(tip)), COACH_TIP_INTERVAL_MS)
    return () => clearTimeout(timer)
  }, [tip])

  return [tip, setTip] as const
}

const tipAfter = (tip: number) => (tip + 1 < FIRST_MATCH_TIPS.length ? tip + 1 : null)

/** Three tips beside a new player's first matches. They lie where the table has neither cards nor bids. */
export function FirstMatchCoach() {
  const [tip, setTip] = useFirstMatchTip()
  const shown = tip === null ? undefined : FIRST_MATCH_TIPS[tip]
  if (tip === null || !shown) return null

  const dismiss = () => {
    dismissCoachForever()
    setTip(null)
  }
  return (
    <section
      className="match-coach"
      role="status"
      aria-live="polite"
      data-testid="first-match-coach"
      data-tip-index={tip}
    >
      <span className="match-coach-eyebrow">Coach</span>
      <span className="match-coach-dots" aria-hidden="true">
        {FIRST_MATCH_TIPS.map(({ title }, place) => (
          <i key={title} data-active={place === tip || undefined} />
        ))}
      </span>
      <button
        type="button"
        className="match-coach-dismiss"
        aria-label="Dismiss coach forever"
        data-testid="first-match-coach-dismiss"
        onClick={dismiss}
      >
        ×
      </button>
      <h2 data-testid="first-match-coach-title">{shown.title}</h2>
      <p data-testid="first-match-coach-body">{shown.body}</p>
      <Button
        size="small"
        className="match-coach-advance"
        data-testid="first-match-coach-advance"
        onClick={() => setTip(tipAfter(tip))}
      >
        {tipAfter(tip) === null ? 'Got it' : 'Next tip →'}
      </Button>
    </section>
  )
}
