/** A cubic Bézier curve: start, two control points and end, each as x and y. */
export type Curve = readonly [number, number, number, number, number, number, number, number]

/**
 * Returns an SVG path with `count` curves, which change evenly from one given curve to the other. Used to shade
 * surfaces like in an engraving.
 */
export function interpolatedCurves(from: Curve, to: Curve, count: number): string {
  return Array.from({ length: count }, (_, line) => {
    const share = count === 1 ? 0 : line / (count - 1)
    const [x0, y0, x1, y1, x2, y2, x3, y3] = from.map((value, i) => roundNumber(value + (to[i] - value) * share))
    return `M${x0} ${y0}C${x1} ${y1} ${x2} ${y2} ${x3} ${y3}`
  }).join('')
}

/** Returns a path of small upright rhombi around the given points. */
export function rhombi(points: readonly (readonly [number, number])[], width = 2, height = 3): string {
  const [w, h] = [width / 2, height / 2]
  return points.map(([x, y]) => `M${x} ${roundNumber(y - h)}l${w} ${h} ${-w} ${h} ${-w} ${-h}Z`).join('')
}

/** Returns an SVG path for a horizontal strip that sags in the middle, like a round band seen from slightly above. */
export function curvedBand(left: number, right: number, y: number, height: number, sag = 1.6): string {
  const middle = (left + right) / 2
  const bottom = roundNumber(y + height)
  return `M${left} ${y}Q${middle} ${roundNumber(y + sag)} ${right} ${y}V${bottom}Q${middle} ${roundNumber(bottom + sag)} ${left} ${bottom}Z`
}

function roundNumber(value: number): number {
  return Math.round(value * 100) / 100
}
