import { useState } from 'react'
import { useNavigate } from 'react-router'
import { toSuitLetter } from '../../cardart/suitLetters'
import { TableCard } from '../../cardart/TableCard'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { currentProduct } from '../../shell/product/product'
import { clearLearn304Progress, readLearn304Progress } from '../tutorial/learn304Progress'
import { TUTORIAL_FIRST_FOUR } from '../tutorial/tutorialDeal'
import { TUTORIAL_FRAME_COUNT } from '../tutorial/tutorialScript'
import { CARD_POINTS_GUIDE } from './Learn304TutorialPage'
import './Learn304Page.css'

/** Where a player starts the tutorial, goes on with it, or looks something up. */
export function Learn304Page() {
  const navigate = useNavigate()
  const [progress, setProgress] = useState(readLearn304Progress)
  const { routes } = currentProduct()
  const startAfresh = () => {
    clearLearn304Progress()
    setProgress(null)
    navigate(routes.tutorial)
  }
  return (
    <PremiumPageShell
      title="Learn 304"
      subtitle="Guided tutorial · no rewards, no ranked impact"
      backTo={routes.lobby}
      testId="learn-304-page"
    >
      <div className="learn-entry" data-testid="learn-304-entry">
        <header className="learn-hero">
          <div className="learn-cards" aria-hidden="true">
            {TUTORIAL_FIRST_FOUR.map(({ id, rank, suit }) => (
              <TableCard key={id} rank={rank} suit={toSuitLetter(suit)} width={92} />
            ))}
          </div>
          <div>
            <p className="learn-eyebrow">Learn the loop</p>
            <h2>Learn 304</h2>
            <p className="learn-about">
              A guided tour of the game at your own pace: seats, bidding, trump, tricks and scoring. Practice mode never
              awards coins, XP, trophies or match progress.
            </p>
          </div>
        </header>
        <div className="learn-actions">
          {progress?.status === 'in_progress' ? (
            <Learn304Action
              testId="learn-304-resume"
              title="Resume tutorial"
              sub="Pick up where you left off."
              resumeStep={Math.min(progress.step, TUTORIAL_FRAME_COUNT - 1)}
              onPress={() => navigate(routes.tutorial)}
              primary
            />
          ) : (
            <Learn304Action
              testId="learn-304-start"
              title="Start tutorial"
              sub="A 10-step guided walk-through of every Velmora 304 rule."
              onPress={startAfresh}
              primary
            />
          )}
          {progress && (
            <Learn304Action
              testId="learn-304-restart"
              title="Restart tutorial"
              sub="Reset progress and start fresh from Step 1."
              onPress={startAfresh}
            />
          )}
          <Learn304Action
            testId="learn-304-points-guide"
            title="Card points guide"
            sub="J = 30, 9 = 20, A = 11, 10 = 10, K = 3, Q = 2, 8 = 0, 7 = 0."
            onPress={() => navigate(`${routes.tutorial}?focus=${CARD_POINTS_GUIDE}`)}
          />
          <Learn304Action
            testId="learn-304-rules-guide"
            title="Full rules"
            sub="The certified rulebook for Velmora 304."
            onPress={() => navigate(routes.rules)}
          />
          <Learn304Action
            testId="learn-304-practice-table"
            title="Open Practice Table"
            sub="Free-play sandbox · 30 s per move · helper on."
            onPress={() => navigate(`${routes.play}?mode=practice`)}
          />
        </div>
        <footer className="learn-foot" data-testid="learn-304-footer">
          Tutorial progress is saved locally on this device.
        </footer>
      </div>
    </PremiumPageShell>
  )
}

interface Learn304ActionProps {
  testId: string
  title: string
  sub: string
  onPress: () => void
  primary?: boolean
  /** The frame at which the tutorial goes on, from 0. */
  resumeStep?: number
}

function Learn304Action({ testId, title, sub, onPress, primary, resumeStep }: Learn304ActionProps) {
  return (
    <Button tone={primary ? 'gold' : 'quiet'} className="learn-action" data-testid={testId} onClick={onPress}>
      <span className="learn-action-title">
        {title}
        {resumeStep !== undefined && (
          <Chip className="learn-action-step">
            Step {resumeStep + 1} of {TUTORIAL_FRAME_COUNT}
          </Chip>
        )}
      </span>
      <span className="learn-action-sub">{sub}</span>
      <span className="learn-action-arrow" aria-hidden="true">
        →
      </span>
    </Button>
  )
}
