/**
 * Returns the SVG path of a star with eight rays, centred at (0, 0). Long rays point up, right, down and left, and
 * short rays point in between.
 */
export function feltStarPath(longRay: number, shortRay: number, halfBase: number): string {
  const rays = Array.from({ length: 8 }, (_, i) => {
    const angle = (i * Math.PI) / 4
    const [sin, cos] = [Math.sin(angle), Math.cos(angle)]
    const length = i % 2 === 0 ? longRay : shortRay
    const point = (x: number, y: number) => `${formatCoordinate(x)},${formatCoordinate(y)}`
    return `M${point(halfBase * cos, halfBase * sin)} L${point(length * sin, -length * cos)} L${point(-halfBase * cos, -halfBase * sin)} Z`
  })
  return rays.join(' ')
}

function formatCoordinate(value: number): string {
  const text = value.toFixed(2)
  return text === '-0.00' ? '0.00' : text
}
