/*
 * Shows the tutorial as one lesson card at a time, with a progress bar and buttons to move, skip
 * or finish. `useTutorialStep` owns the lesson index, the page renders the entry of
 * `KESTANI_TUTORIAL_STEPS` at that index, and an effect stores the progress when the index
 * changes. Skip and finish write the progress themselves before they navigate away. A `focus`
 * parameter in the URL chooses the first lesson and marks the visit as a review, which the
 * progress functions take into account.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { KESTANI_FIRST_PHASE_BIDS, KESTANI_SECOND_PHASE_BIDS } from '../../game29/rules/bids'
import { KESTANI_RANK_ORDER } from '../../game29/rules/cards'
import { BidLadder } from '../../learn/rules/RuleParts'
import { Button } from '../../shell/controls/Button'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { LazyExtra, LazyPart } from '../../shell/controls/LazyPart'
import { preloadedComponent } from '../../shell/controls/lazyComponent'
import { Panel } from '../../shell/controls/Panel'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { PRODUCTS } from '../../shell/product/product'
import { readKestaniTutorialProgress, saveKestaniTutorialProgress } from '../tutorial/kestaniTutorialProgress'
import { firstTutorialStep, progressAfterSkip, progressAfterStep } from '../tutorial/tutorialProgress'
import { KESTANI_TUTORIAL_STEP_COUNT, KESTANI_TUTORIAL_STEPS } from '../tutorial/tutorialSteps'
import './KestaniTutorialPage.css'

const KESTANI_TUTORIAL_SKIP_CONFIRM = 'Skip the Kestani 29 tutorial and return to Learn?'

const { routes } = PRODUCTS.kestani29

const RANK_ROW = preloadedComponent(() => import('../../learn/rules/RuleFigures').then((m) => m.RankRow))
/**
 * The icon of a rules chapter. It is loaded on demand, because its card pictures are larger than the rest of the page.
 */
const CHAPTER_ICON = preloadedComponent(() =>
  import('../rules/KestaniRuleChapterIcon').then((m) => m.KestaniRuleChapterIcon),
)

/** Illustrations for some of the lessons. */
const ILLUSTRATIONS: Partial<Record<string, ReactNode>> = {
  ranks: <LazyPart code={RANK_ROW} props={{ ranks: KESTANI_RANK_ORDER }} />,
  bidding: <BidLadder bids={KESTANI_FIRST_PHASE_BIDS} highlightFrom={KESTANI_SECOND_PHASE_BIDS[0]} struckOutBid={20} />,
  'high-bid': <BidLadder bids={KESTANI_SECOND_PHASE_BIDS} highlightFrom={KESTANI_SECOND_PHASE_BIDS[0]} />,
}
/**
 * Lesson indexes start at 0, so a count of 10 gives 9 here.
 */
const LAST_STEP = KESTANI_TUTORIAL_STEP_COUNT - 1

/** Manages the current lesson and saves the progress. */
function useTutorialStep() {
  const [params] = useSearchParams()
  // `get` returns `null` only if the parameter is absent. An empty `?focus=` gives a string, so it
  // also counts as a review.
  const focus = params.get('focus')
  // The initializer runs once, when the page mounts. If `focus` changes later, `isReview` follows
  // it, but the lesson on screen stays.
  const [first] = useState(() => firstTutorialStep(focus))
  const [index, setIndex] = useState(first)
  // A ref, because changing it must not render the page again. The effect below reads it to tell
  // the opening of the page from a move by the player.
  const hasMoved = useRef(false)
  const isReview = focus !== null
  useEffect(() => {
    const saved = readKestaniTutorialProgress()
    const next = progressAfterStep(saved, index, { isReview, isOpening: !hasMoved.current })
    // The comparison is by identity: nothing is written if the function returns no progress or the
    // very object that was read.
    if (next && next !== saved) saveKestaniTutorialProgress(next)
  }, [index, isReview])
  // Sets the ref before the index, so that the effect that follows the new index already sees a
  // move.
  const changeStep = (step: 1 | -1) => {
    hasMoved.current = true
    // Keeps the index within the lessons: going back from 0 gives max(0, -1) = 0. The index is
    // then unchanged, and the effect does not run again.
    setIndex((index) => Math.min(LAST_STEP, Math.max(0, index + step)))
  }
  return { index, go: changeStep, isReview }
}

/** The rules of Kestani 29 in ten lessons. */
export function KestaniTutorialPage() {
  const navigate = useNavigate()
  const { index, go, isReview } = useTutorialStep()
  const card = useRef<HTMLElement>(null)
  const step = KESTANI_TUTORIAL_STEPS[index]

  // Scrolls to the beginning of each new lesson.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs for each lesson
  useEffect(() => {
    // The card is `null` while nothing is rendered, and `scrollTo` does not exist in every DOM
    // implementation, so both are optional.
    card.current?.scrollTo?.({ top: 0 })
  }, [index])
  // This exit has to stay below the hooks, because React needs the same hooks in the same order on
  // each render.
  if (!step) return null

  const skip = () => {
    // Cancelling leaves the progress and the page as they are. Where `confirm` does not exist, the
    // tutorial is skipped without a question.
    if (typeof window.confirm === 'function' && !window.confirm(KESTANI_TUTORIAL_SKIP_CONFIRM)) return
    // Reads the stored progress again, because the effect may have saved a newer one since the
    // page opened.
    const saved = readKestaniTutorialProgress()
    const next = progressAfterSkip(saved, index, isReview)
    if (next && next !== saved) saveKestaniTutorialProgress(next)
    navigate(routes.learn)
  }
  const finish = () => {
    // Written without regard to the stored progress or to `isReview`, so finishing a review also
    // marks the tutorial as completed.
    saveKestaniTutorialProgress({ step: LAST_STEP, status: 'completed' })
    // Replaces the tutorial in the browser history, so that the Back button does not return to it.
    navigate(routes.play, { replace: true })
  }

  return (
    <KestaniHubFrame page="tutorial">
      <section className="k29-learn-tut-stage" data-testid="k29-learn-tut-stage" data-tutorial-version="k29-v1">
        <div className="k29-learn-tut-progress" role="group" aria-label="Tutorial progress">
          <span>
            Step {index + 1} of {KESTANI_TUTORIAL_STEP_COUNT}
          </span>
          <ProgressBar
            label="Lessons"
            value={index + 1}
            max={KESTANI_TUTORIAL_STEP_COUNT}
            fillTestId="kestani29-learn-tut-fill"
          />
        </div>
        <Panel
          ref={card}
          scrolls
          tabIndex={0}
          className="k29-learn-tut-card"
          data-testid={`kestani29-learn-tut-step-${step.id}`}
        >
          <div className="k29-learn-tut-drawing">
            <LazyExtra code={CHAPTER_ICON} props={{ id: step.chapter }} />
          </div>
          <div aria-live="polite">
            <Eyebrow>
              Step {index + 1} of {KESTANI_TUTORIAL_STEP_COUNT} — {step.name}
            </Eyebrow>
            <h2 className="v-heading">{step.title}</h2>
            <p>{step.body}</p>
            <Bn as="p">{step.bn}</Bn>
            {ILLUSTRATIONS[step.id]}
            {step.bullets && (
              <ul>
                {step.bullets.map(({ en, bn }) => (
                  <li key={en}>
                    {en}
                    {bn && <Bn as="div">{bn}</Bn>}
                  </li>
                ))}
              </ul>
            )}
          </div>
        </Panel>
        <nav className="k29-learn-tut-controls" aria-label="Lessons">
          <Button data-testid="kestani29-learn-tut-skip" onClick={skip}>
            Skip
          </Button>
          <Button disabled={index === 0} data-testid="kestani29-learn-tut-back" onClick={() => go(-1)}>
            Back
          </Button>
          {index < LAST_STEP ? (
            <Button tone="gold" data-testid="kestani29-learn-tut-next" onClick={() => go(1)}>
              Next
            </Button>
          ) : (
            <Button tone="gold" data-testid="kestani29-learn-tut-finish" onClick={finish}>
              Open Quick Play
            </Button>
          )}
        </nav>
      </section>
    </KestaniHubFrame>
  )
}
