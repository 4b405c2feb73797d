/**
 * Creates the downloads of the press kit of Kestani 29. Its screenshot of the table comes from scripts/captures.
 *   node --import tsx scripts/assets/kestaniPress.tsx
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { renderToStaticMarkup } from 'react-dom/server'
import { CardBack, ShareCard, StudioMark, Wordmark } from './kestani/pressArt'
import { makePictures } from './makePictures'

const FOLDER = 'kestani-press'

await makePictures(
  [
    { file: `${FOLDER}/kestani-29-wordmark`, width: 512, height: 236, drawing: <Wordmark /> },
    { file: `${FOLDER}/orvelle-games-mark`, width: 512, height: 512, drawing: <StudioMark /> },
    { file: `${FOLDER}/kestani-29-share-card`, width: 1200, height: 630, drawing: <ShareCard /> },
  ].map(({ drawing, ...picture }) => ({ ...picture, drawing: renderToStaticMarkup(drawing), formats: ['png'] })),
)

const cardBack = join(import.meta.dirname, '../../public', FOLDER, 'kestani-29-card-back.svg')
writeFileSync(cardBack, renderToStaticMarkup(<CardBack />))
