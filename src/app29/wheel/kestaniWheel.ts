export const KESTANI_WHEEL_TONES = {
  jade: { fill: '#0c5d52', edge: '#c79a3a', textColour: '#f1d27a' },
  brass: { fill: '#3a2410', edge: '#f1d27a', textColour: '#fff5d8' },
} as const

/** Slots in clockwise order, starting at the top. */
export const KESTANI_WHEEL_SLOTS = [
  { id: 's0', label: 'Coins', tone: 'brass' },
  { id: 's1', label: 'XP', tone: 'jade' },
  { id: 's2', label: 'Coins+', tone: 'brass' },
  { id: 's3', label: 'Charm', tone: 'jade' },
  { id: 's4', label: 'XP+', tone: 'brass' },
  { id: 's5', label: 'Coins', tone: 'jade' },
  { id: 's6', label: 'Bonus', tone: 'brass' },
  { id: 's7', label: 'Day 7', tone: 'jade' },
] as const

function pointAt(cx: number, cy: number, radius: number, angle: number): readonly [x: string, y: string] {
  const radians = ((angle - 90) * Math.PI) / 180
  return [(cx + radius * Math.cos(radians)).toFixed(3), (cy + radius * Math.sin(radians)).toFixed(3)]
}

/** Returns the SVG path of a slot. Angles are in degrees, clockwise from the top. */
export function wheelSectorPath(cx: number, cy: number, radius: number, from: number, to: number): string {
  const start = pointAt(cx, cy, radius, from).join(' ')
  const end = pointAt(cx, cy, radius, to).join(' ')
  return `M ${cx} ${cy} L ${start} A ${radius} ${radius} 0 ${to - from > 180 ? 1 : 0} 1 ${end} Z`
}

/** Returns the SVG transform for the label of a slot, with the bottom of the label towards the centre of the wheel. */
export const wheelLabelTransform = (cx: number, cy: number, radius: number, angle: number): string =>
  `translate(${pointAt(cx, cy, radius * 0.62, angle).join(' ')}) rotate(${angle.toFixed(3)})`
