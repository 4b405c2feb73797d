import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

const schema = v.object({
  outcome: v.picklist(['win', 'loss', 'draw']),
  /** False for practice matches, which earn no rewards. */
  eligibleForRewards: v.boolean(),
  /** The lifelines that team A had left at the end of the match. */
  teamAScore: v.number(),
  /** The lifelines that team B had left at the end of the match. */
  teamBScore: v.number(),
  matchModeKind: v.picklist(['match', 'tournament', 'practice']),
  stagedAtMs: v.number(),
})

/** The result of a match, which the table passes to the summary page. */
export type MatchSummaryEnvelope = Readonly<v.InferOutput<typeof schema>>

const pendingSummary = createLocalRecord<MatchSummaryEnvelope | null>({
  key: 'velmora304.matchsummary.pending.v1',
  area: 'session',
  schema,
  initial: () => null,
})

export const stageMatchSummaryEnvelope = (summary: MatchSummaryEnvelope): void => void pendingSummary.write(summary)

/** Returns the result and deletes it, so that it can be read once. */
export function takeMatchSummaryEnvelope(): MatchSummaryEnvelope | null {
  const summary = pendingSummary.read()
  pendingSummary.clear()
  return summary
}
