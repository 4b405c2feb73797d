/**
 * Creates the pictures of the tournament events.
 *   node --import tsx scripts/assets/eventArt.ts
 */
import { fathersDay } from './events/fathersDay'
import { grandOpening } from './events/grandOpening'
import { posonHeritage } from './events/posonHeritage'
import { makePictures } from './makePictures'

const drawings = { 'grand-opening': grandOpening, 'fathers-day': fathersDay, 'poson-heritage': posonHeritage }
const sizes = { hero: [1280, 720], thumb: [320, 180] } as const

await makePictures(
  Object.entries(drawings).flatMap(([slug, drawing]) =>
    Object.entries(sizes).map(([name, [width, height]]) => ({
      file: `tournament-art/${slug}-${name}`,
      width,
      height,
      drawing: `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 1280 720">${drawing}</svg>`,
      formats: ['webp', 'png'] as const,
    })),
  ),
)
