/*
 * Builds the list of actions for the learn page and hands it to the shared LearnEntry. The
 * tutorial actions come first and depend on the saved progress; three fixed links to the card
 * points, the rules and Quick Play follow. Progress exists twice, in the store and as React state,
 * and starting afresh has to reset both.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { LearnEntry } from '../../learn/entry/LearnEntry'
import { type LearnAction, tutorialActions } from '../../learn/entry/learnActions'
import { PRODUCTS } from '../../shell/product/product'
import { clearKestaniTutorialProgress, readKestaniTutorialProgress } from '../tutorial/kestaniTutorialProgress'
import { KESTANI_TUTORIAL_STEP_COUNT } from '../tutorial/tutorialSteps'

/** Entry page of the tutorial: starts it, resumes it, or opens a reference page. */
export function KestaniLearnPage() {
  const navigate = useNavigate()
  // The function itself is passed, not its result, so the store is read on the first render only.
  // Later changes in the store do not reach this state by themselves.
  const [progress, setProgress] = useState(readKestaniTutorialProgress)
  const { routes } = PRODUCTS.kestani29
  const actions: readonly LearnAction[] = [
    ...tutorialActions({
      testIdPrefix: 'kestani29-learn',
      progress,
      stepCount: KESTANI_TUTORIAL_STEP_COUNT,
      startSubtitle: 'A 10-step guided walk-through of every Kestani 29 rule.',
      // Leaves the saved progress untouched, in contrast to starting afresh.
      onResume: () => navigate(routes.tutorial),
      onStartAfresh() {
        // Cleared before the navigation, so that the old progress is gone by the time the tutorial
        // opens.
        clearKestaniTutorialProgress()
        // Clearing the store does not cause a render; this brings the state of this page into line
        // with it.
        setProgress(null)
        navigate(routes.tutorial)
      },
    }),
    {
      testId: 'kestani29-learn-points-guide',
      title: 'Card points guide',
      sub: (
        <>
          <Bn>J = 3, 9 = 2, A = 1, 10 = 1</Bn> · K, Q, 8, 7 = 0 · last-trick bonus = 1 · total 29.
        </>
      ),
      // Opens the tutorial route with a query parameter and does not clear the saved progress.
      onPress: () => navigate(`${routes.tutorial}?focus=card-points`),
    },
    {
      testId: 'kestani29-learn-rules-guide',
      title: 'Full rules',
      sub: 'The certified rulebook for Kestani 29 (bidding, trump, redeals).',
      onPress: () => navigate(routes.rules),
    },
    {
      testId: 'kestani29-learn-quickplay',
      title: 'Open Quick Play',
      sub: 'A match against three computer players.',
      onPress: () => navigate(routes.play),
    },
  ]
  return (
    <KestaniHubFrame page="learn">
      <LearnEntry
        testId="kestani29-learn-entry"
        footTestId="kestani29-learn-footer"
        title="Learn Kestani 29"
        description={
          <>
            A premium guided tour of Kestani 29 — seats, the two-phase bid (16-19 then 21-28), trump pick, tricks, and
            29-point scoring — at your own pace. You can leave or restart at any step.
            <Bn as="div">৪ জন · ২ দল · ৮টি কার্ড · বিড ১৬-১৯ ও ২১-২৮ · মোট ২৯ পয়েন্ট</Bn>
          </>
        }
        actions={actions}
      />
    </KestaniHubFrame>
  )
}
