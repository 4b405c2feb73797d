/*
 * Builds one string of SVG markup, 1280 units wide and 720 high, without an svg element around it.
 * The gradients come first, and the shapes refer to them by id, so an id has to change in both
 * places. Later markup covers earlier markup: the water hides the foot of the hills and of the
 * sky, and the reflection has to follow the water to be visible. That reflection is the same dome
 * string, flipped and flattened by a vertical scale of -.4. Stars and glints take their places
 * from `pseudoRandom`, with a separate salt for each property, so every run gives the same
 * picture.
 */
import { glow, linearGradient, placeAt, pseudoRandom, radialGradient, repeat } from './shapes'

/** A white dome on its terraces, with its square crown and spire. */
const DOME = `
  <path d="M-196 0H196V-20H-196ZM-176-20H176V-38H-176ZM-158-38H158V-54H-158Z" fill="url(#ph-stone)" stroke="#8594bd" stroke-width="1.5"/>
  <path d="M-142-54C-150-152-96-208 0-208S150-152 142-54Z" fill="url(#ph-stone)"/>
  <path d="M-118-54C-124-132-88-186-34-200-74-168-86-116-80-54Z" fill="#fff" opacity=".5"/>
  <path d="M-36-240H36V-202H-36ZM-42-246H42V-238H-42Z" fill="url(#ph-stone)" stroke="#8594bd"/>
  <path d="M-23-246 -4-342H4L23-246Z" fill="url(#ph-gold)"/>${repeat(7, (ring) => `<path d="M${-21 + ring * 2.5} ${-256 - ring * 12}H${21 - ring * 2.5}" stroke="#a8772c" stroke-width="2"/>`)}
  <circle cy="-348" r="7" fill="#fff1c0"/>`

/** An eight-sided paper lantern with tails in the wind. */
const lantern = (gradientId: string) => `
  <path d="M0-78V-46" stroke="#dfc68a" stroke-width="2"/>
  <path d="M-19-46H19L45-20V18L19 44H-19L-45 18V-20Z" fill="url(#${gradientId})" stroke="#fff0c4" stroke-width="2.5"/>
  <path d="M-19-46-19 44M19-46V44M-45-20H45M-45 18H45" stroke="#fff0c4" stroke-opacity=".6" stroke-width="1.5"/>
  ${repeat(5, (tail) => `<path d="M${-20 + tail * 10} 44q-7 20 0 35t0 ${20 + (tail % 2) * 9}" fill="none" stroke="#f6dfa4" stroke-width="3.5" opacity=".8"/>`)}`

/**
 * The base of the petal is at the origin and its tip at (0, -length), so `turn` swings it around
 * its base, clockwise if positive. The two curves mirror each other: for a length of 100, the left
 * one has its control points at (-36, -38) and (-24, -80). The gradient turns with the petal, so
 * its first stop colours the tip and its last stop the base.
 */
const petal = (turn: number, length: number, gradientId: string) =>
  `<path d="M0 0C${-length * 0.36} ${-length * 0.38} ${-length * 0.24} ${-length * 0.8} 0 ${-length}C${length * 0.24} ${-length * 0.8} ${length * 0.36} ${-length * 0.38} 0 0Z" transform="rotate(${turn})" fill="url(#${gradientId})" stroke="#fff" stroke-opacity=".55"/>`

/**
 * Three rows from back to front, each covering the one before. Within a row, the petals go in
 * mirrored pairs, with the outer pair of each side first, so that the inner ones lie on top; the
 * upright petal ends the middle row. The widest petals reach 106 * sin 78° = 104 units sideways,
 * which keeps them within the ellipse of 128.
 */
const LOTUS = `
  <ellipse cy="6" rx="128" ry="17" fill="#1f4e54"/>
  ${[-78, 78, -56, 56].map((turn) => petal(turn, 106, 'ph-petal2')).join('')}
  ${[-36, 36, -17, 17, 0].map((turn) => petal(turn, 108, 'ph-petal')).join('')}
  ${[-58, 58, -30, 30].map((turn) => petal(turn, 68, 'ph-petal')).join('')}`

/** The full moon over a white dome, lanterns in the trees, a lotus on the water. */
export const posonHeritage = `<defs>
  ${linearGradient('ph-sky', [0, '#141b3d'], [0.42, '#3d4c83'], [0.68, '#a38cae'], [0.8, '#f0bd9c'])}
  ${linearGradient('ph-water', [0, '#a0839d'], [0.35, '#40507f'], [1, '#10183a'])}
  ${radialGradient('ph-moonlight', [0, '#fff8dd', 0.9], [0.35, '#e6e6f6', 0.38], [1, '#cbd5ec', 0])}
  ${radialGradient('ph-lamp', [0, '#ffe6a0', 0.75], [1, '#ffc566', 0])}
  ${linearGradient('ph-stone', [0, '#ffffff'], [0.55, '#dfe5f5'], [1, '#8e9cc4'])}${linearGradient('ph-gold', [0, '#fff0bc'], [1, '#c58e36'])}
  ${linearGradient('ph-warm', [0, '#ffe6a4'], [1, '#ed8d46'])}${linearGradient('ph-rose', [0, '#ffe8dc'], [1, '#d66f84'])}
  ${linearGradient('ph-petal', [0, '#f6a7be'], [1, '#fff4f2'])}${linearGradient('ph-petal2', [0, '#d5769b'], [1, '#fbd3d8'])}
</defs>
<rect width="1280" height="480" fill="url(#ph-sky)"/>
${repeat(70, (index) => `<circle cx="${pseudoRandom(index, 1) * 1280}" cy="${pseudoRandom(index, 2) * 260}" r="${0.7 + pseudoRandom(index, 3) * 1.4}" fill="#fff" opacity="${0.3 + pseudoRandom(index, 4) * 0.6}"/>`)}
${glow(640, 196, 430, 360, 'ph-moonlight')}<circle cx="640" cy="196" r="152" fill="#fff7dc"/><circle cx="640" cy="196" r="152" fill="url(#ph-moonlight)"/>
<path d="M0 410C150 352 260 396 380 380S560 414 700 392 960 350 1080 386 1210 372 1280 396V484H0Z" fill="#3a416f"/>
${placeAt(640, 458, DOME, 'scale(1.02)')}
<rect y="456" width="1280" height="264" fill="url(#ph-water)"/>
<g opacity=".28" transform="translate(640 458) scale(1.02 -.4)">${DOME}</g>
${repeat(34, (index) => {
  const y = 470 + pseudoRandom(index, 5) * 230
  const width = 30 + pseudoRandom(index, 6) * 120
  return `<path d="M${640 - width + (pseudoRandom(index, 7) - 0.5) * 500} ${y}h${width}" stroke="#fff0d2" stroke-width="2" opacity="${0.12 + pseudoRandom(index, 8) * 0.25}"/>`
})}
<path d="M-10-10C140 40 330 66 470 8M1290-10C1140 40 950 66 810 8" fill="none" stroke="#dcc48c" stroke-width="2.5"/>
${[
  [128, 106, 'ph-warm', 1],
  [300, 122, 'ph-rose', 0.86],
  [426, 86, 'ph-warm', 0.68],
  [854, 86, 'ph-rose', 0.68],
  [980, 122, 'ph-warm', 0.86],
  [1152, 106, 'ph-rose', 1],
]
  .map(
    ([x, y, gradientId, size]) =>
      glow(Number(x), Number(y), 120, 120, 'ph-lamp') +
      placeAt(Number(x), Number(y), lantern(String(gradientId)), `scale(${size})`),
  )
  .join('')}
${placeAt(640, 620, LOTUS, 'scale(1.1)')}${placeAt(330, 588, LOTUS, 'scale(.5)')}${placeAt(966, 596, LOTUS, 'scale(.56)')}`
