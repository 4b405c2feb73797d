import * as v from 'valibot'
import { createHandOff } from '../../shell/storage/handOff'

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

const isMatchSummaryEnvelope = (value: unknown): value is MatchSummaryEnvelope => v.is(schema, value)

export const { stage: stageMatchSummaryEnvelope, take: takeMatchSummaryEnvelope } = createHandOff(
  'velmora304.matchsummary.pending.v1',
  isMatchSummaryEnvelope,
)
