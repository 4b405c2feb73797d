import { card, faceDownCard, glow, linearGradient, placeAt, pseudoRandom, radialGradient, repeat } from './shapes'

const CUP = `
  <path d="M-96-126H-150c0 62 26 104 76 112M96-126h54c0 62-26 104-76 112" fill="none" stroke="url(#go-dark)" stroke-width="17" stroke-linecap="round"/>
  <path d="M-96-126H-150c0 62 26 104 76 112M96-126h54c0 62-26 104-76 112" fill="none" stroke="url(#go-gold)" stroke-width="10" stroke-linecap="round"/>
  <path d="M-18 52H18c1 26 10 44 34 54H-52c24-10 33-28 34-54Z" fill="url(#go-shine)"/>
  <path d="M-108-160H108c0 118-32 208-108 218C-76 48-108-42-108-160Z" fill="url(#go-shine)"/>
  <path d="M-80-148C-78-56-58 20-18 44-46 4-56-66-54-148Z" fill="#fffbe6" opacity=".55"/>
  <ellipse cy="-160" rx="108" ry="15" fill="#8a5f14"/><ellipse cy="-160" rx="108" ry="15" fill="none" stroke="#fff3c2" stroke-width="5"/>
  <path d="M-66 106H66l12 22H-78Z" fill="url(#go-gold)"/><path d="M-92 128H92v34H-92Z" fill="#123d2c" stroke="#e9c463" stroke-width="3"/>
  <path d="M0-34C6-20 30-8 30 11a14.5 14.5 0 0 1-25 10c1 8 4 13 10 16h-30c6-3 9-8 10-16a14.5 14.5 0 0 1-25-10C-30-8-6-20 0-34Z" transform="translate(0 -56) scale(1.35)" fill="#7b5110"/>`

const curtain = (side: 1 | -1) =>
  placeAt(
    side === 1 ? 1280 : 0,
    0,
    repeat(7, (fold) => {
      const inner = -330 + fold * 48
      const knot = -118 + fold * 16
      return `<path d="M${inner} -10C${inner + 20} 200 ${knot - 30} 300 ${knot} 430S${knot - 40} 640 ${knot - 60} 730H20V-10Z" fill="url(#go-curtain${fold % 2})"/>`
    }).concat('<path d="M-128 424C-80 452-40 456 10 440v24C-40 482-92 476-134 446Z" fill="url(#go-gold)"/>'),
    side === 1 ? '' : 'scale(-1 1)',
  )

/** The curtain opens on a golden cup. */
export const grandOpening = `<defs>
  ${radialGradient('go-stage', [0, '#f6cf6c'], [0.28, '#9c6f1c'], [0.62, '#1d4a35'], [1, '#06180f'])}
  ${radialGradient('go-halo', [0, '#fff4c4', 0.85], [1, '#ffd873', 0])}
  ${linearGradient('go-gold', [0, '#fff2bd'], [0.45, '#e6b64d'], [1, '#96661a'])}
  ${linearGradient('go-dark', [0, '#a87522'], [1, '#5e3c0b'])}
  <linearGradient id="go-shine"><stop stop-color="#a97420"/><stop offset=".28" stop-color="#fff0b4"/><stop offset=".55" stop-color="#e2ad42"/><stop offset="1" stop-color="#80530f"/></linearGradient>
  ${linearGradient('go-curtain0', [0, '#0f4a34'], [1, '#04170f'])}${linearGradient('go-curtain1', [0, '#1a6a4b'], [1, '#072318'])}
</defs>
<rect width="1280" height="720" fill="#06180f"/>
${glow(640, 250, 780, 560, 'go-stage')}
<g opacity=".2">${repeat(18, (ray) => `<path d="M640 250 600 -560H680Z" transform="rotate(${ray * 20} 640 250)" fill="#fff0b8"/>`)}</g>
${glow(640, 240, 330, 300, 'go-halo')}
${placeAt(424, 286, card('heart', 'J'), 'rotate(-25) scale(1.05)')}${placeAt(856, 286, card('club', 'J'), 'rotate(25) scale(1.05)')}
${placeAt(500, 246, faceDownCard('#0b3b2a', '#e6bd5c'), 'rotate(-12) scale(1.1)')}${placeAt(780, 246, faceDownCard('#0b3b2a', '#e6bd5c'), 'rotate(12) scale(1.1)')}
<ellipse cx="640" cy="456" rx="330" ry="42" fill="#04150d" opacity=".7"/>
${placeAt(640, 282, CUP)}
${repeat(74, (index) => {
  const [x, y] = [190 + pseudoRandom(index, 1) * 900, pseudoRandom(index, 2) * 620]
  const colour = ['#fff1be', '#e7b94f', '#4fb183', '#f6d98a'][index % 4]
  return `<rect x="${x}" y="${y}" width="${5 + pseudoRandom(index, 3) * 8}" height="4.5" rx="1" fill="${colour}" opacity=".85" transform="rotate(${pseudoRandom(index, 4) * 180} ${x} ${y})"/>`
})}
${curtain(-1)}${curtain(1)}`
