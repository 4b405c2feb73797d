// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { stageMatchSummaryEnvelope, takeMatchSummaryEnvelope } from './matchSummaryEnvelope'

const SUMMARY = {
  outcome: 'draw',
  eligibleForRewards: true,
  teamAScore: 3,
  teamBScore: 0,
  matchModeKind: 'match',
  stagedAtMs: 1,
} as const

// Taking the envelope also removes it, so the second call must return null.
test('the summary reads the result once, and rejects invalid values', () => {
  stageMatchSummaryEnvelope(SUMMARY)
  expect([takeMatchSummaryEnvelope(), takeMatchSummaryEnvelope()]).toEqual([SUMMARY, null])
  // One record has a string in place of a boolean, the other is valid JSON but no object.
  for (const record of [{ ...SUMMARY, eligibleForRewards: 'true' }, null]) {
    const key = 'velmora304.matchsummary.pending.v1'
    sessionStorage.setItem(key, JSON.stringify(record))
    expect(takeMatchSummaryEnvelope()).toBeNull()
    // A rejected record must be removed as well, or it would still be there at the next read.
    expect(sessionStorage.getItem(key)).toBeNull()
  }
})
