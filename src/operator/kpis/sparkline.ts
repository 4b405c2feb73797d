import type { KpiValue } from './kpiFormats'

const POINT_COUNT = 14

/** Returns a decorative line that rises to the value. Its variation depends only on the value. */
export function buildSparklineSeries(value: KpiValue): number[] {
  if (!value || value <= 0) return Array(POINT_COUNT).fill(0)
  const seed = Math.floor(value) % 17
  return Array.from({ length: POINT_COUNT }, (_, i) => {
    if (i === POINT_COUNT - 1) return value
    const variation = 0.04 * (Math.sin((i + seed) * 1.3) + Math.cos((i + seed) * 0.7))
    return Math.max(0, value * (0.55 + (i / (POINT_COUNT - 1)) * 0.45 + variation))
  })
}

/** Returns the points of the line within a view box of 100 × 22. */
export function sparklinePoints(series: readonly number[]): { x: number; y: number }[] {
  const maximum = Math.max(1, ...series)
  return series.map((value, i) => ({
    x: 1.5 + (97 * i) / Math.max(1, series.length - 1),
    y: 1.5 + (1 - value / maximum) * 19,
  }))
}
