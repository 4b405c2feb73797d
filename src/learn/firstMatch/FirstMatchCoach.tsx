import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { Button } from '../../shell/controls/Button'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { isAtOrBelow } from '../../shell/product/isAtOrBelow'
import { type TableActivity, useTableActivity } from '../../table/play/tableActivity'
import { useStageFlag } from '../../table/stage/stageFlags'
import { isOnboardingDone, markOnboardingSkipped } from '../onboarding/onboardingRecord'
import { dismissCoachForever, recordCoachShown, shouldShowCoachPerStorage } from './firstMatchRecord'
import { FIRST_MATCH_TIPS } from './firstMatchTips'
import './FirstMatchCoach.css'

const COACH_ROUTES = ['/game']
const COACH_TIP_INTERVAL_MS = 9000

const shouldShowTips = (path: string) =>
  isAtOrBelow(path, COACH_ROUTES) && isOnboardingDone() && shouldShowCoachPerStorage()

const isTipForActivity = (tip: number, activity: TableActivity) =>
  activity !== null && FIRST_MATCH_TIPS[tip]?.activity === activity

/**
 * Returns the index of the visible tip, if any. A tip appears in the phase of the hand that it explains, and disappears
 * after its display time or at the end of that phase. The tips are shown only during the first visits to the game, so
 * each visit with a visible tip is counted.
 */
function useFirstMatchTip() {
  const { pathname } = useLocation()
  const activity = useTableActivity()
  const [next, setNext] = useState<number | null>(null)
  const hasCountedVisit = useRef(false)

  useEffect(() => {
    const isOnGamePage = isAtOrBelow(pathname, COACH_ROUTES)
    setNext((tip) => (isOnGamePage ? (tip ?? (shouldShowTips(pathname) ? 0 : null)) : null))
    if (!isOnGamePage) hasCountedVisit.current = false
  }, [pathname])

  // Players who have begun a match, for example with friends, are not led to the onboarding after it.
  useEffect(() => {
    if (activity !== null) markOnboardingSkipped()
  }, [activity])

  // Once cards are being played, the remaining tips about bidding are skipped.
  useEffect(() => {
    if (activity !== 'playing') return
    setNext((tip) => (tip !== null && FIRST_MATCH_TIPS[tip]?.activity === 'bidding' ? nextTip(tip) : tip))
  }, [activity])

  const tip = next !== null && isTipForActivity(next, activity) ? next : null
  useEffect(() => {
    if (tip === null) return
    if (!hasCountedVisit.current) recordCoachShown()
    hasCountedVisit.current = true
    const timer = setTimeout(() => setNext(nextTip(tip)), COACH_TIP_INTERVAL_MS)
    return () => clearTimeout(timer)
  }, [tip])

  return [tip, setNext] as const
}

const nextTip = (tip: number) => (tip + 1 < FIRST_MATCH_TIPS.length ? tip + 1 : null)

/** Shows one tip at a time during a new player's first matches, in a part of the table without cards and bids. */
export function FirstMatchCoach() {
  const [tip, setTip] = useFirstMatchTip()
  const shownTip = tip === null ? undefined : FIRST_MATCH_TIPS[tip]
  useStageFlag('coach', shownTip !== undefined)
  if (tip === null || !shownTip) return null

  const dismiss = () => {
    dismissCoachForever()
    setTip(null)
  }
  return (
    <section
      className="v-card match-coach"
      role="status"
      aria-live="polite"
      data-testid="first-match-coach"
      data-tip-index={tip}
    >
      <Eyebrow>Coach</Eyebrow>
      <span className="match-coach-dots" aria-hidden="true">
        {FIRST_MATCH_TIPS.map(({ title }, index) => (
          <i key={title} data-active={index === tip || undefined} />
        ))}
      </span>
      <CloseButton
        isInHeading
        aria-label="Dismiss coach forever"
        data-testid="first-match-coach-dismiss"
        onClick={dismiss}
      />
      <h2 className="v-heading" data-testid="first-match-coach-title">
        {shownTip.title}
      </h2>
      <p data-testid="first-match-coach-body">{shownTip.body}</p>
      <Button
        size="small"
        className="match-coach-advance"
        data-testid="first-match-coach-advance"
        onClick={() => setTip(nextTip(tip))}
      >
        {nextTip(tip) === null ? 'Got it' : 'Next tip →'}
      </Button>
    </section>
  )
}
