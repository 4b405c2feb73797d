import { CinematicStage, CinematicText, ElapsedTime, NextButton, SkipButton } from './CinematicStage'
import type { OnboardingTracker } from './onboardingTracker'
import { WelcomeFan } from './WelcomeFan'

type WelcomeViewProps = {
  tracker: OnboardingTracker
  reducedMotion: boolean
  onSkip: () => void
  onBegin: () => void
}

export const WelcomeView = ({ tracker, reducedMotion, onSkip, onBegin }: WelcomeViewProps) => (
  <CinematicStage step="welcome" reducedMotion={reducedMotion}>
    <SkipButton onPress={onSkip} />
    <div className="cinema-words" data-view="welcome">
      <WelcomeFan />
      <CinematicText
        eyebrow="Velmora 304"
        title="Welcome to the table"
        subtitle="Four players. Two teams. One hand to remember."
      />
      <NextButton text="Begin" onPress={onBegin} />
    </div>
    <ElapsedTime tracker={tracker} />
  </CinematicStage>
)
