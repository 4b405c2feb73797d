import type { FounderKpiSnapshot } from './founderKpiSnapshot'

type Place = { day: number; percent: number }
type RetentionCurve = {
  /** False if the curve is only a placeholder. */
  isReal: boolean
  first: Place
  /** Points after the first day, estimated from the retention on the first day. */
  later: readonly Place[]
  end: Place
}

const WITHOUT_FIGURES: RetentionCurve = {
  isReal: false,
  first: { day: 1, percent: 50 },
  later: [
    { day: 7, percent: 28 },
    { day: 14, percent: 22 },
    { day: 30, percent: 18 },
  ],
  end: { day: 30, percent: 18 },
}

export function retentionCurve(snapshot: FounderKpiSnapshot | undefined): RetentionCurve {
  if (!snapshot || snapshot.d1_retention_low_confidence) return WITHOUT_FIGURES
  const dayOne = Math.min(100, Math.max(0, snapshot.d1_retention_pct))
  const part = (share: number) => Math.max(2, dayOne * share)
  return {
    isReal: true,
    first: { day: 1, percent: dayOne },
    later: [
      { day: 7, percent: part(0.55) },
      { day: 14, percent: part(0.42) },
      { day: 30, percent: part(0.3) },
    ],
    end: { day: 30, percent: part(0.35) },
  }
}
