import { Fragment } from 'react'
import { STARTER_BUNDLE_COINS, STARTER_BUNDLE_XP } from '../../economy/catalogues/prices'
import { formatCount } from '../../shell/texts/numberTexts'
import { CinematicStage, CinematicText, ElapsedTime, NextButton } from './CinematicStage'
import type { OnboardingTracker } from './onboardingTracker'

const BUNDLE_ITEMS = [
  [`+${formatCount(STARTER_BUNDLE_COINS)}`, 'Coins'],
  [`+${formatCount(STARTER_BUNDLE_XP)}`, 'XP'],
  ['1', 'Card Back'],
] as const

type GraduationViewProps = {
  tracker: OnboardingTracker
  reducedMotion: boolean
  isGiftReceived: boolean
  onNext: () => void
}

export const GraduationView = ({ tracker, reducedMotion, isGiftReceived, onNext }: GraduationViewProps) => (
  <CinematicStage step="graduation" reducedMotion={reducedMotion}>
    <div className="cinema-words" data-view="graduation">
      <div className="cinema-medal" data-testid="onboarding-medal" aria-hidden="true">
        304
      </div>
      <CinematicText
        eyebrow="Tutorial Complete"
        title="Tutorial Graduate"
        subtitle={
          isGiftReceived
            ? 'You know the rules. Your starter bundle is already yours.'
            : 'You know the rules. Your starter bundle awaits.'
        }
      />
      {!isGiftReceived && (
        <p className="cinema-bundle" data-testid="onboarding-bundle-preview">
          <span className="v-note">Starter Bundle</span>
          {BUNDLE_ITEMS.map(([amount, what], index) => (
            <Fragment key={what}>
              {index > 0 && <em aria-hidden="true">·</em>}
              <span>
                <b>{amount}</b> {what}
              </span>
            </Fragment>
          ))}
        </p>
      )}
      <NextButton text={isGiftReceived ? 'Enter Lobby' : 'Claim Bundle'} onPress={onNext} />
    </div>
    <ElapsedTime tracker={tracker} />
  </CinematicStage>
)
