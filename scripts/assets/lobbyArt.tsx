/**
 * Creates the pictures on the lobby's tiles from the game's own cards and table. Rendering these cards in the page
 * would block a slow phone for a second. Run this script again after the card drawings have changed.
 *   node --import tsx scripts/assets/lobbyArt.tsx
 */
import { Window } from 'happy-dom'
import { renderToStaticMarkup } from 'react-dom/server'
import { installCardFaceDefs } from '../../src/cardart/faces/cardFaceDefs'
import { referencedDefs } from '../../src/cardart/svgDefs'
import { TILE_PICTURE_AREA } from '../../src/lobby/hub/tilePicture'
import { FeltStar } from './lobby/FeltStar'
import { LearnArt } from './lobby/LearnArt'
import { PrivateTableArt } from './lobby/PrivateTableArt'
import { QuickPlayArt } from './lobby/QuickPlayArt'
import { TournamentArt } from './lobby/TournamentArt'
import { makePictures } from './makePictures'

const ART = { casual: QuickPlayArt, private: PrivateTableArt, tournaments: TournamentArt, learn: LearnArt }
const SCALE = 2

// The card components add their SVG definitions to `document`, which does not exist in Node.
Object.assign(globalThis, { document: new Window().document })
installCardFaceDefs()

const { x, y } = TILE_PICTURE_AREA
const [width, height] = [TILE_PICTURE_AREA.width * SCALE, TILE_PICTURE_AREA.height * SCALE]
const field = [x, y, TILE_PICTURE_AREA.width, TILE_PICTURE_AREA.height].join(' ')

await makePictures(
  Object.entries(ART).map(([name, Art]) => {
    const markup = renderToStaticMarkup(
      <svg xmlns="http://www.w3.org/2000/svg" width={width} height={height} viewBox={field}>
        <FeltStar />
        <Art />
      </svg>,
    )
    const drawing = markup.replace('>', `>${referencedDefs(markup)}`)
    return { file: `lobby-art/${name}`, width, height, drawing, formats: ['webp'] }
  }),
)
