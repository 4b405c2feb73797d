/**
 * Returns a closed ring of pointed petals around (0, 0). `valley` is the radius between two petals, `tip` the radius of
 * their points.
 */
export function petalPath(petals: number, valley: number, tip: number): string {
  const point = (radius: number, petal: number) => {
    const angle = (petal * 2 * Math.PI) / petals - Math.PI / 2
    return `${(radius * Math.cos(angle)).toFixed(1)} ${(radius * Math.sin(angle)).toFixed(1)}`
  }
  // The radius at which a petal is widest, shortly before its tip.
  const widestRadius = valley + (tip - valley) * 0.72
  const arches = Array.from(
    { length: petals },
    (_, i) =>
      `C${point(widestRadius, i + 0.02)} ${point(widestRadius, i + 0.34)} ${point(tip, i + 0.5)}` +
      `C${point(widestRadius, i + 0.66)} ${point(widestRadius, i + 0.98)} ${point(valley, i + 1)}`,
  )
  return `M${point(valley, 0)}${arches.join('')}Z`
}
