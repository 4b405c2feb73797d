import type { ReactNode } from 'react'
import { Button } from '../../shell/controls/Button'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { useTestId } from '../../shell/product/testIds'
import { ONBOARDING_TARGET_MS, type OnboardingTracker, summarizeOnboarding } from './onboardingTracker'
import './CinematicStage.css'

/** Dust particles, spread so that neighbours differ in position and timing. */
const DUST_PARTICLES = Array.from({ length: 14 }, (_, index) => ({
  left: `${(index * 37 + 8) % 96}%`,
  animationDelay: `${-((index * 7) % 19)}s`,
}))

type CinematicStageProps = { step: string; reducedMotion: boolean; children: ReactNode }

/** Background of the welcome, graduation and gift steps of the onboarding: dark felt under a lamp. */
export function CinematicStage({ step, reducedMotion, children }: CinematicStageProps) {
  const testId = useTestId()
  return (
    <main className="cinema" data-testid={testId('onboarding-page')} data-step={step}>
      <div className="cinema-lamp" aria-hidden="true" />
      {!reducedMotion && (
        <div className="cinema-motes" aria-hidden="true">
          {DUST_PARTICLES.map((particleStyle) => (
            <i key={particleStyle.left} style={particleStyle} />
          ))}
        </div>
      )}
      <svg width="0" height="0" className="v-unseen" aria-hidden="true">
        <defs>
          <linearGradient id="cinema-gold" x1="0" y1="0" x2="0" y2="1">
            <stop offset="0" stopColor="#fff0bd" />
            <stop offset=".45" stopColor="#e9be5a" />
            <stop offset="1" stopColor="#a8741f" />
          </linearGradient>
          <radialGradient id="cinema-felt" cx=".4" cy=".3" r=".9">
            <stop offset="0" stopColor="#1f5a43" />
            <stop offset="1" stopColor="#071a13" />
          </radialGradient>
        </defs>
      </svg>
      {children}
    </main>
  )
}

type CinematicTextProps = {
  eyebrow: string
  title: string
  /** The title in another language. */
  secondTitle?: ReactNode
  subtitle: ReactNode
}

export function CinematicText({ eyebrow, title, secondTitle, subtitle }: CinematicTextProps) {
  const testId = useTestId()
  return (
    <>
      <Eyebrow className="cinema-eyebrow" data-testid={testId('onboarding-eyebrow')}>
        {eyebrow}
      </Eyebrow>
      <h1 className="cinema-title" data-testid={testId('onboarding-title')}>
        {title}
      </h1>
      {secondTitle}
      <p className="cinema-subtitle" data-testid={testId('onboarding-subtitle')}>
        {subtitle}
      </p>
    </>
  )
}

export function NextButton({ text, onPress }: { text: string; onPress: () => void }) {
  const testId = useTestId()
  return (
    <Button tone="gold" className="v-awaits cinema-next" data-testid={testId('onboarding-next')} onClick={onPress}>
      {text} <span aria-hidden="true">→</span>
    </Button>
  )
}

export function SkipButton({ onPress }: { onPress: () => void }) {
  const testId = useTestId()
  return (
    <Button
      size="small"
      className="cinema-skip"
      aria-label="Skip the tutorial"
      data-testid={testId('onboarding-skip')}
      onClick={onPress}
    >
      Skip
    </Button>
  )
}

/**
 * Shows how long the onboarding took, but only if it was as fast as promised. A longer time would sound like criticism
 * of the player.
 */
export function ElapsedTime({ tracker }: { tracker: OnboardingTracker }) {
  const { totalElapsedMs } = summarizeOnboarding(tracker, Date.now())
  // After a reload during the guided hand, the total time is unknown.
  const isKnown = tracker.stepId === 'welcome' || tracker.stepEnteredAtMs.deal_demo !== undefined
  if (!isKnown || totalElapsedMs > ONBOARDING_TARGET_MS) return null
  return (
    <footer className="cinema-elapsed">
      ≤ {ONBOARDING_TARGET_MS / 1000}s · {Math.round(totalElapsedMs / 1000)}s elapsed
    </footer>
  )
}
