/*
 * Turns a series of numbers into a small SVG with a line, a fading area below it and a dot at its
 * end. `sparklinePoints` does the scaling into the 100 by 22 view box.
 */
import { useId } from 'react'
import { sparklinePoints } from './sparkline'
import './KpiSparkline.css'

/** A decorative line below a number. It is hidden from screen readers, because it shows no real history. */
export function KpiSparkline({ series }: { series: readonly number[] }) {
  // Several sparklines share a page, and each fill must refer to its own gradient.
  const gradient = useId()
  const points = sparklinePoints(series)
  // The first point starts the path and the others extend it: (1.5, 20.5) and (98.5, 1.5) give
  // `M1.50 20.50L98.50 1.50`. The area reuses this string and closes it along the bottom edge.
  const line = points.map(({ x, y }, i) => `${i ? 'L' : 'M'}${x.toFixed(2)} ${y.toFixed(2)}`).join('')
  const lastPoint = points.at(-1)
  return (
    <svg className="kpi-spark" viewBox="0 0 100 22" preserveAspectRatio="none" aria-hidden="true">
      <linearGradient id={gradient} x1="0" y1="0" x2="0" y2="1">
        <stop stopColor="var(--gold)" stopOpacity="0.45" />
        <stop offset="1" stopColor="var(--gold)" stopOpacity="0" />
      </linearGradient>
      <path d={`${line}L98.5 20.5L1.5 20.5Z`} fill={`url(#${gradient})`} />
      <path className="kpi-spark-line" d={line} />
      {lastPoint && <path className="kpi-spark-tip" d={`M${lastPoint.x.toFixed(2)} ${lastPoint.y.toFixed(2)}h0`} />}
    </svg>
  )
}
