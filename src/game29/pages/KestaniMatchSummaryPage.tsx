import { SummaryConfetti } from '../../table/summary/SummaryConfetti'
import { useTakenOnce } from '../../table/summary/useTakenOnce'
import { KestaniHubFrame } from '../frame/KestaniHubFrame'
import { takeKestaniMatchSummary } from '../handOff/matchSummary'
import { KestaniMatchSummary } from '../summary/KestaniMatchSummary'
import { KestaniMatchSummaryZeroState } from '../summary/KestaniMatchSummaryZeroState'
import { isVictory } from '../summary/tellKestaniMatch'
import '../summary/kestaniMatchSummary.css'

/** The page after a match of Kestani 29. */
export function KestaniMatchSummaryPage() {
  const left = useTakenOnce(takeKestaniMatchSummary)
  const summary = left?.taken
  return (
    <KestaniHubFrame page="matchSummary" isOver={summary != null}>
      {summary && isVictory(summary) && <SummaryConfetti className="k29ms-confetti" isFaint={false} />}
      {summary && <KestaniMatchSummary summary={summary} />}
      {summary === null && <KestaniMatchSummaryZeroState />}
    </KestaniHubFrame>
  )
}
