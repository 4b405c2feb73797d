import { useState } from 'react'
import { useNavigate } from 'react-router'
import { toSuitLetter } from '../../cardart/suitLetters'
import { TableCard } from '../../cardart/TableCard'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { currentProduct } from '../../shell/product/product'
import { LearnEntry } from '../entry/LearnEntry'
import { type LearnAction, tutorialActions } from '../entry/learnActions'
import { CARD_POINTS_GUIDE, clearLearn304Progress, readLearn304Progress } from '../tutorial/learn304Progress'
import { TUTORIAL_FIRST_FOUR } from '../tutorial/tutorialDeal'
import { TUTORIAL_FRAME_COUNT } from '../tutorial/tutorialScript'

export function Learn304Page() {
  const navigate = useNavigate()
  const [progress, setProgress] = useState(readLearn304Progress)
  const { routes } = currentProduct()
  const actions: readonly LearnAction[] = [
    ...tutorialActions({
      testIdPrefix: 'learn-304',
      progress,
      stepCount: TUTORIAL_FRAME_COUNT,
      startSubtitle: 'A 10-step guided walk-through of every Velmora 304 rule.',
      onResume: () => navigate(routes.tutorial),
      onStartAfresh() {
        clearLearn304Progress()
        setProgress(null)
        navigate(routes.tutorial)
      },
    }),
    {
      testId: 'learn-304-points-guide',
      title: 'Card points guide',
      sub: 'J = 30, 9 = 20, A = 11, 10 = 10, K = 3, Q = 2, 8 = 0, 7 = 0.',
      onPress: () => navigate(`${routes.tutorial}?focus=${CARD_POINTS_GUIDE}`),
    },
    {
      testId: 'learn-304-rules-guide',
      title: 'Full rules',
      sub: 'The certified rulebook for Velmora 304.',
      onPress: () => navigate(routes.rules),
    },
    {
      testId: 'learn-304-practice-table',
      title: 'Open Practice Table',
      sub: 'Free-play sandbox · 30 s per move · helper on.',
      onPress: () => navigate(`${routes.play}?mode=practice`),
    },
  ]
  return (
    <PremiumPageShell
      title="Learn 304"
      subtitle="Guided tutorial · no rewards, no ranked impact"
      backTo={routes.lobby}
      testId="learn-304-page"
    >
      <LearnEntry
        testId="learn-304-entry"
        footTestId="learn-304-footer"
        picture={TUTORIAL_FIRST_FOUR.map(({ id, rank, suit }) => (
          <TableCard key={id} rank={rank} suit={toSuitLetter(suit)} width={92} />
        ))}
        title="Learn 304"
        description="A guided tour of the game at your own pace: seats, bidding, trump, tricks and scoring. Practice mode never awards coins, XP, trophies or match progress."
        actions={actions}
      />
    </PremiumPageShell>
  )
}
