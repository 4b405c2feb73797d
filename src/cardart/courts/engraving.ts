/** A cubic curve: start, two control points, end. */
export type Curve = readonly [number, number, number, number, number, number, number, number]

/** The engraver's tone: a set of lines that turns evenly from one curve into another, both included. */
export function linesBetween(from: Curve, to: Curve, count: number): string {
  return Array.from({ length: count }, (_, line) => {
    const part = count === 1 ? 0 : line / (count - 1)
    const [x0, y0, x1, y1, x2, y2, x3, y3] = from.map((value, i) => short(value + (to[i] - value) * part))
    return `M${x0} ${y0}C${x1} ${y1} ${x2} ${y2} ${x3} ${y3}`
  }).join('')
}

/** Small upright rhombi around the given points: ermine tails and woven borders. */
export function rhombi(points: readonly (readonly [number, number])[], width = 2, height = 3): string {
  const [w, h] = [width / 2, height / 2]
  return points.map(([x, y]) => `M${x} ${short(y - h)}l${w} ${h} ${-w} ${h} ${-w} ${-h}Z`).join('')
}

/** A strip across the figure that sags in the middle, as a round band does when seen from a little above. */
export function bowedBand(left: number, right: number, y: number, height: number, sag = 1.6): string {
  const middle = (left + right) / 2
  const bottom = short(y + height)
  return `M${left} ${y}Q${middle} ${short(y + sag)} ${right} ${y}V${bottom}Q${middle} ${short(bottom + sag)} ${left} ${bottom}Z`
}

function short(value: number): number {
  return Math.round(value * 100) / 100
}
