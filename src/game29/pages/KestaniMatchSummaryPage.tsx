import { SummaryConfetti } from '../../table/summary/SummaryConfetti'
import { useTakeOnce } from '../../table/summary/useTakeOnce'
import { KestaniHubFrame } from '../frame/KestaniHubFrame'
import { takeKestaniMatchSummary } from '../handOff/matchSummary'
import { isVictory } from '../summary/buildKestaniSummary'
import { KestaniMatchSummary } from '../summary/KestaniMatchSummary'
import { KestaniMatchSummaryZeroState } from '../summary/KestaniMatchSummaryZeroState'
import '../summary/kestaniMatchSummary.css'

/** Page that shows the result of the match of Kestani 29 that has just ended. */
export function KestaniMatchSummaryPage() {
  const takenSummary = useTakeOnce(takeKestaniMatchSummary)
  const summary = takenSummary?.taken
  return (
    <KestaniHubFrame page="matchSummary" preventsReturn={summary != null}>
      {summary && isVictory(summary) && <SummaryConfetti className="k29ms-confetti" isFaint={false} />}
      {summary && <KestaniMatchSummary summary={summary} />}
      {summary === null && <KestaniMatchSummaryZeroState />}
    </KestaniHubFrame>
  )
}
