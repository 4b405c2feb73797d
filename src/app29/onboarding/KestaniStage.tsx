import type { ReactNode } from 'react'
import { Bn } from '../../game29/brand/Bn'
import { CinematicStage, CinematicText, NextButton } from '../../learn/onboarding/CinematicStage'
import { usePrefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { KESTANI_ONBOARDING_COPY } from './kestaniOnboardingSteps'
import '../frame/kestaniPage.css'
import './KestaniStage.css'

type KestaniStageProps = {
  step: 'welcome' | 'complete'
  eyebrow: string
  next: { text: string; onPress: () => void }
  /** A medal above the text. */
  medal?: ReactNode
  /** Additional elements, such as the Skip button and a footer. */
  children?: ReactNode
}

/** Full-screen layout of the first and last onboarding steps. */
export function KestaniStage({ step, eyebrow, next, medal, children }: KestaniStageProps) {
  const { title, titleBn, body } = KESTANI_ONBOARDING_COPY[step]
  return (
    <CinematicStage step={step} reducedMotion={usePrefersReducedMotion()}>
      <div className="k29-alpona k29-ob-floor" aria-hidden="true" />
      <div className="cinema-words">
        {medal}
        <CinematicText
          eyebrow={eyebrow}
          title={title}
          secondTitle={
            <p className="k29-ob-native" data-testid="kestani29-onboarding-title-bn">
              <Bn>{titleBn}</Bn>
            </p>
          }
          subtitle={body}
        />
        <NextButton {...next} />
      </div>
      {children}
    </CinematicStage>
  )
}

export const KestaniGraduationMedal = () => (
  <div className="cinema-medal" aria-hidden="true" data-testid="kestani29-onboarding-medal">
    <Bn>কে</Bn>
    <b>29</b>
  </div>
)
