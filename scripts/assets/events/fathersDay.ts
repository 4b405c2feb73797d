import { card, glow, linearGradient, placeAt, pseudoRandom, radialGradient, repeat } from './shapes'

/** A fan of cards as a player holds them, seen from the front. */
const cardFan = (cards: readonly string[], spread: number) =>
  cards
    .map((each, index) => placeAt(0, 0, placeAt(0, -150, each), `rotate(${(index - (cards.length - 1) / 2) * spread})`))
    .join('')

const LAMP = `
  <path d="M0-260V-76" stroke="#2b1206" stroke-width="6"/>
  <path d="M-24-80H24l10 26H-34Z" fill="url(#fd-brass)"/>
  <path d="M-40-56H40C92-40 128-8 142 32H-142C-128-8-92-40-40-56Z" fill="url(#fd-shade)" stroke="#f6cd86" stroke-width="3"/>
  <path d="M-70-38C-98-20-112 2-118 26" fill="none" stroke="#fff0cc" stroke-width="5" stroke-linecap="round" opacity=".6"/>
  <ellipse cy="32" rx="142" ry="13" fill="#fff1c4"/><ellipse cy="36" rx="34" ry="15" fill="#fffbea"/>`

/** A window through which the evening sky is visible. */
const eveningWindow = (x: number, extraTransform = '') =>
  placeAt(
    x,
    104,
    `<path d="M-84 250V36C-84-20-46-54 0-54S84-20 84 36V250Z" fill="url(#fd-dusk)" stroke="#6e3413" stroke-width="13"/>
    <path d="M0-54V250M-84 88H84" stroke="#6e3413" stroke-width="8"/>${extraTransform}`,
  )

/** Two hands of cards under the lamp of the family table: a large one, and a small one. */
export const fathersDay = `<defs>
  ${radialGradient('fd-room', [0, '#d98a3f'], [0.38, '#8a431b'], [0.75, '#3a190b'], [1, '#190a05'])}
  ${radialGradient('fd-light', [0, '#fff0c0', 0.95], [0.4, '#ffc873', 0.5], [1, '#ffb454', 0])}
  ${linearGradient('fd-cone', [0, '#ffe5a6', 0.5], [1, '#ffcf7c', 0.04])}
  ${linearGradient('fd-shade', [0, '#c4531e'], [1, '#7a2a0d'])}${linearGradient('fd-brass', [0, '#ffe3a0'], [1, '#9d6321'])}
  ${linearGradient('fd-dusk', [0, '#37304f'], [0.6, '#a35a4a'], [1, '#e89c58'])}
  ${linearGradient('fd-wood', [0, '#a65a26'], [1, '#3a180a'])}
</defs>
<rect width="1280" height="720" fill="#1d0c06"/>
${glow(640, 230, 860, 560, 'fd-room')}
${eveningWindow(196, '<circle cx="34" cy="14" r="17" fill="#ffe9bd"/>')}${eveningWindow(1084)}
<path d="M498 98H782L1080 610H200Z" fill="url(#fd-cone)"/>
${glow(640, 150, 430, 330, 'fd-light')}
<ellipse cx="640" cy="610" rx="720" ry="196" fill="url(#fd-wood)"/><ellipse cx="640" cy="598" rx="704" ry="184" fill="#17523a"/>
<ellipse cx="640" cy="598" rx="704" ry="184" fill="none" stroke="#e9b568" stroke-width="4"/>
${glow(640, 520, 440, 100, 'fd-light')}
${placeAt(530, 482, cardFan([card('spade', 'J'), card('heart', '9'), card('spade', 'A'), card('diamond', '10')], 15), 'rotate(-7) scale(1.12)')}
${placeAt(806, 492, cardFan([card('heart', 'J'), card('club', '9'), card('diamond', 'K')], 17), 'rotate(9) scale(.74)')}
${placeAt(640, 70, LAMP)}
${repeat(46, (index) => `<circle cx="${330 + pseudoRandom(index, 5) * 620}" cy="${110 + pseudoRandom(index, 6) * 400}" r="${1 + pseudoRandom(index, 7) * 2.4}" fill="#ffe9b8" opacity="${0.25 + pseudoRandom(index, 8) * 0.5}"/>`)}`
