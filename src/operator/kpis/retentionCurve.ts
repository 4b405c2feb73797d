/*
 * Computes the points of a retention curve from the retention on the first day. Only that first
 * point is measured; the later ones are fixed shares of it. Without a snapshot or with too small a
 * cohort, a constant placeholder is returned.
 */
import type { FounderKpiSnapshot } from './founderKpiSnapshot'

type CurvePoint = { day: number; percent: number }
type RetentionCurve = {
  /** False if the curve is only a placeholder. */
  isReal: boolean
  first: CurvePoint
  /** Points after the first day, estimated from the retention on the first day. */
  laterPoints: readonly CurvePoint[]
  end: CurvePoint
}

const EMPTY_CURVE: RetentionCurve = {
  isReal: false,
  first: { day: 1, percent: 50 },
  laterPoints: [
    { day: 7, percent: 28 },
    { day: 14, percent: 22 },
    { day: 30, percent: 18 },
  ],
  end: { day: 30, percent: 18 },
}

export function retentionCurve(snapshot: FounderKpiSnapshot | undefined): RetentionCurve {
  if (!snapshot || snapshot.d1_retention_low_confidence) return EMPTY_CURVE
  // Limits the percentage to the range from 0 to 100.
  const dayOne = Math.min(100, Math.max(0, snapshot.d1_retention_pct))
  // Never goes below 2: 40% × 0.55 gives 22, but 3% × 0.55 is raised from 1.65.
  const estimatePercent = (share: number) => Math.max(2, dayOne * share)
  return {
    isReal: true,
    first: { day: 1, percent: dayOne },
    laterPoints: [
      { day: 7, percent: estimatePercent(0.55) },
      { day: 14, percent: estimatePercent(0.42) },
      { day: 30, percent: estimatePercent(0.3) },
    ],
    end: { day: 30, percent: estimatePercent(0.35) },
  }
}
