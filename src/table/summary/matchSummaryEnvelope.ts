import * as v from 'valibot'
import { createHandOff } from '../../shell/storage/handOff'

const schema = v.object({
  outcome: v.picklist(['win', 'loss', 'draw']),
  /** A practice match earns nothing. */
  eligibleForRewards: v.boolean(),
  /** Lifelines left. */
  teamAScore: v.number(),
  teamBScore: v.number(),
  matchModeKind: v.picklist(['match', 'tournament', 'practice']),
  stagedAtMs: v.number(),
})

/** How a match ended, on its way from the table to the summary. */
export type MatchSummaryEnvelope = Readonly<v.InferOutput<typeof schema>>

const isMatchSummaryEnvelope = (value: unknown): value is MatchSummaryEnvelope => v.is(schema, value)

export const { stage: stageMatchSummaryEnvelope, take: takeMatchSummaryEnvelope } = createHandOff(
  'velmora304.matchsummary.pending.v1',
  isMatchSummaryEnvelope,
)
