/**
 * Creates the pictures of Kestani 29 for its lobby and landing page, and the ornament in their background.
 *   node --import tsx scripts/assets/kestaniArt.tsx
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { Window } from 'happy-dom'
import type { ReactElement } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { installCardFaceDefs } from '../../src/cardart/faces/cardFaceDefs'
import { referencedDefs } from '../../src/cardart/svgDefs'
import { Alpona } from './kestani/Alpona'
import { FourSeatsArt } from './kestani/FourSeatsArt'
import { CountedCards } from './lobby/CountedCards'
import { HeldCards } from './lobby/HeldCards'
import { makePictures } from './makePictures'

/**
 * `as const` keeps the ranks and suits as literal types instead of plain strings.
 */
const FOUR_JACKS = (['C', 'H', 'S', 'D'] as const).map((suit) => ({ rank: 'J' as const, suit }))
/** All ranks from strongest to weakest. */
const RANKS_BY_STRENGTH = (['J', '9', 'A', '10', 'K', 'Q', '8', '7'] as const).map((rank) => ({
  rank,
  suit: 'H' as const,
}))
const CARDS_WITH_POINTS = [
  { rank: 'A', suit: 'D', points: 1, x: 228, y: 96, turn: 9, width: 76 },
  { rank: '10', suit: 'C', points: 1, x: 288, y: 116, turn: 20, width: 72 },
  { rank: '9', suit: 'S', points: 2, x: 142, y: 92, turn: -4, width: 84 },
  { rank: 'J', suit: 'H', points: 3, x: 56, y: 100, turn: -15, width: 92 },
] as const

/**
 * The keys become the file names in `kestani-art`.
 */
const ART: Record<string, ReactElement> = {
  quickplay: <HeldCards cards={FOUR_JACKS} spread={14} width={104} />,
  rules: <HeldCards cards={RANKS_BY_STRENGTH} spread={8} width={76} />,
  learn: <CountedCards cards={CARDS_WITH_POINTS} ground="#6d1f12" />,
  private: (
    <g transform="translate(13 7) scale(.92)">
      <FourSeatsArt />
    </g>
  ),
}

/**
 * The visible area in drawing units. It starts at (-20, -20), so its centre is (160, 95). The
 * transform of `private` brings the middle of its table there: 13 + 160 * .92 = 160 and 7 + 96 *
 * .92 = 95.
 */
const [WIDTH, HEIGHT] = [360, 230]

// The card components add their SVG definitions to `document`, which does not exist in Node.
Object.assign(globalThis, { document: new Window().document })
// This has to stay after the assignment of `document` and before the pictures are put together.
installCardFaceDefs()

await makePictures(
  Object.entries(ART).map(([name, art]) => {
    // The view box keeps the single size, so each unit covers two pixels and the picture has 720
    // by 460.
    const size = { width: WIDTH * 2, height: HEIGHT * 2 }
    const markup = renderToStaticMarkup(
      <svg xmlns="http://www.w3.org/2000/svg" {...size} viewBox={`-20 -20 ${WIDTH} ${HEIGHT}`}>
        {art}
      </svg>,
    )
    // With a string as its pattern, `replace` changes only the first match. That is the end of the
    // opening svg tag, so the definitions become the first content of the picture.
    const drawing = markup.replace('>', `>${referencedDefs(markup)}`)
    return { file: `kestani-art/${name}`, ...size, drawing, formats: ['webp'] }
  }),
)

// The ornament stays a vector file. Its colour is set here because an SVG loaded as an image does
// not inherit the text colour of the page. `writeFileSync` creates no folders, so
// `public/kestani-art` must exist by now.
writeFileSync(
  join(import.meta.dirname, '../../public/kestani-art/alpona.svg'),
  renderToStaticMarkup(
    <svg xmlns="http://www.w3.org/2000/svg" viewBox="-200 -200 400 400" color="#f3dcae">
      <Alpona />
    </svg>,
  ),
)
