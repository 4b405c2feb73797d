import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { currentProduct } from '../../shell/product/product'
import { Learn304Stage } from '../tutorial/Learn304Stage'
import {
  CARD_POINTS_GUIDE,
  completeLearn304Progress,
  readLearn304Progress,
  saveLearn304Progress,
  skipLearn304Progress,
} from '../tutorial/learn304Progress'
import { clampTutorialFrame, findTutorialFrame, TUTORIAL_FRAME_COUNT } from '../tutorial/tutorialScript'
import './Learn304TutorialPage.css'

const TUTORIAL_SKIP_CONFIRM = 'Skip tutorial and return to Learn 304?'

function startFrame(focus: string | null): number {
  const frameIndex = findTutorialFrame(focus === CARD_POINTS_GUIDE ? 'first-deal' : focus)
  if (frameIndex >= 0) return frameIndex
  const saved = readLearn304Progress()
  return saved?.status === 'in_progress' ? clampTutorialFrame(saved.step) : 0
}

/** The tutorial page, which saves and restores the player's progress. */
export function Learn304TutorialPage() {
  const navigate = useNavigate()
  const [params] = useSearchParams()
  const focus = params.get('focus')
  const isReview = focus === CARD_POINTS_GUIDE
  const [start] = useState(() => startFrame(focus))
  const { routes } = currentProduct()

  const remember = (index: number) => {
    const saved = readLearn304Progress()
    if (isReview && saved && index <= saved.step) return
    saveLearn304Progress(index, 'in_progress')
  }
  const skip = () => {
    if (typeof window.confirm === 'function' && !window.confirm(TUTORIAL_SKIP_CONFIRM)) return
    if (!isReview) skipLearn304Progress(readLearn304Progress()?.step ?? 0)
    navigate(routes.learn)
  }
  const backToLobby = () => {
    const saved = readLearn304Progress()
    if (!isReview) saveLearn304Progress(saved?.step ?? 0, 'in_progress')
    navigate(routes.lobby)
  }
  const finish = () => {
    completeLearn304Progress(TUTORIAL_FRAME_COUNT - 1)
    // Replaces the tutorial in the browser history, because the Back button would start it again.
    navigate(routes.play, { replace: true })
  }

  return (
    <PremiumPageShell
      title="Learn 304"
      subtitle="Guided hand — bidding, trump, four tricks"
      backTo={routes.learn}
      backLabel="Learn 304"
      testId="learn-304-tutorial"
      noScroll
    >
      <section className="l304-tutorial" data-testid="l304-tutorial-stage" data-tutorial-version="v2">
        <Learn304Stage
          initialFrameIndex={start}
          onFrameChange={remember}
          onSkip={skip}
          onBackToLobby={backToLobby}
          onFinish={finish}
        />
      </section>
    </PremiumPageShell>
  )
}
