import type { ComponentType } from 'react'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Button } from '../../shell/controls/Button'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { Panel } from '../../shell/controls/Panel'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { KESTANI_ONBOARDING_COPY, KESTANI_ONBOARDING_STEPS } from './kestaniOnboardingSteps'
import { BidDrawing, DealDrawing, TrumpDrawing } from './StepDrawings'
import '../frame/kestaniPage.css'
import './StepCard.css'

const DRAWING_OF = { deal: DealDrawing, trump: TrumpDrawing, bid: BidDrawing } satisfies Record<string, ComponentType>

export type CardStep = keyof typeof DRAWING_OF

type StepCardProps = { step: CardStep; onNext: () => void; onSkip: () => void }

/** An onboarding step with a drawing and a paragraph. */
export function StepCard({ step, onNext, onSkip }: StepCardProps) {
  const { title, titleBn, body } = KESTANI_ONBOARDING_COPY[step]
  const index = KESTANI_ONBOARDING_STEPS.indexOf(step)
  const Drawing = DRAWING_OF[step]
  return (
    <KestaniHubFrame page="onboarding">
      <Panel className="k29-ob-card" data-step={step}>
        <div className="k29-alpona k29-ob-drawing" aria-hidden="true">
          <Drawing />
        </div>
        <div className="k29-ob-words">
          <Eyebrow>Step {index} of 3</Eyebrow>
          <h2 className="v-heading" data-testid="kestani29-onboarding-title">
            <span aria-hidden="true">◆ </span>
            {title}
          </h2>
          <Bn as="p">{titleBn}</Bn>
          <p>{body}</p>
          <div className="v-ways">
            <Button tone="gold" data-testid="kestani29-onboarding-next" onClick={onNext}>
              Continue
            </Button>
            <Button data-testid="kestani29-onboarding-skip" onClick={onSkip}>
              Skip tutorial
            </Button>
          </div>
        </div>
        <footer className="k29-ob-foot">
          <ProgressBar value={index + 1} max={4} />
          Race to 29 · 8 cards each · Hidden trump
        </footer>
      </Panel>
    </KestaniHubFrame>
  )
}
