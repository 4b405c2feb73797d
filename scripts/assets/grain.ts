// Creates the noise textures of the page background and of the felt. Both are small tiles, which browsers paint much
// faster than an SVG noise filter.
//   CHROMIUM=/usr/bin/chromium npx tsx scripts/assets/grain.ts
import { writeFileSync } from 'node:fs'
import { crc32, deflateSync } from 'node:zlib'
import { chromium } from '@playwright/test'

type NoiseTile = {
  file: string
  side: number
  bits: 1 | 2
  frequency: number
  color: [number, number, number]
  alpha: (noise: number) => number
}

const NOISE_TILES: NoiseTile[] = [
  {
    file: 'src/shell/styles/grain.png',
    // Every page loads this tile, which is barely visible. A small file is therefore good enough.
    side: 56,
    bits: 1,
    frequency: 0.9,
    color: [231, 244, 231],
    alpha: (noise) => 0.06 * noise,
  },
  {
    file: 'src/table/stage/nap.png',
    side: 80,
    bits: 2,
    frequency: 0.85,
    color: [0, 0, 0],
    alpha: (noise) => 0.36 * noise - 0.1,
  },
]

/** Returns a noise value from 0 to 1 for each pixel. Opposite edges of the tile match. */
async function createNoise({ side, frequency }: NoiseTile): Promise<number[]> {
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${side}" height="${side}"><filter id="n" x="0" y="0" width="1" height="1" color-interpolation-filters="sRGB"><feTurbulence type="fractalNoise" baseFrequency="${frequency}" numOctaves="2" stitchTiles="stitch"/><feColorMatrix values="0 0 0 1 0 0 0 0 1 0 0 0 0 1 0 0 0 0 0 1"/></filter><rect width="${side}" height="${side}" filter="url(#n)"/></svg>`
  return page.evaluate(
    async ([source, side]) => {
      const image = new Image()
      image.src = source
      await image.decode()
      const canvas = new OffscreenCanvas(side, side).getContext('2d')
      canvas?.drawImage(image, 0, 0)
      const { data } = canvas?.getImageData(0, 0, side, side) ?? { data: [] }
      return Array.from({ length: side * side }, (_, pixel) => (data[4 * pixel] ?? 0) / 255)
    },
    [`data:image/svg+xml,${encodeURIComponent(drawing)}`, side] as const,
  )
}

function chunk(type: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(type), data])
  const chunkBytes = Buffer.alloc(body.length + 8)
  chunkBytes.writeUInt32BE(data.length, 0)
  body.copy(chunkBytes, 4)
  chunkBytes.writeUInt32BE(crc32(body), body.length + 4)
  return chunkBytes
}

/** Creates an image of a single colour with two or four levels of opacity, each used by the same number of pixels. */
function noiseToPng(noise: number[], { side, bits, color, alpha }: NoiseTile): Buffer {
  const levels = 2 ** bits
  const pixelsPerByte = 8 / bits
  const sorted = noise.toSorted((a, b) => a - b)
  const opacities = Array.from({ length: levels }, (_, level) => {
    const part = sorted.slice((level * sorted.length) / levels, ((level + 1) * sorted.length) / levels)
    const mean = part.reduce((sum, value) => sum + Math.max(0, alpha(value)), 0) / part.length
    return Math.round(255 * mean)
  })
  const levelOf = (value: number) => Math.min(levels - 1, Math.floor((levels * sorted.indexOf(value)) / sorted.length))
  const rows = Array.from({ length: side }, (_, y) => {
    const row = new Uint8Array(1 + side / pixelsPerByte)
    for (let x = 0; x < side; x++)
      row[1 + Math.floor(x / pixelsPerByte)] |=
        levelOf(noise[y * side + x] ?? 0) << (8 - bits * (1 + (x % pixelsPerByte)))
    return row
  })
  const header = Buffer.alloc(13)
  header.writeUInt32BE(side, 0)
  header.writeUInt32BE(side, 4)
  header.set([bits, 3, 0, 0, 0], 8)
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    chunk('PLTE', Uint8Array.from(opacities.flatMap(() => color))),
    chunk('tRNS', Uint8Array.from(opacities)),
    chunk('IDAT', deflateSync(Buffer.concat(rows), { level: 9 })),
    chunk('IEND', new Uint8Array()),
  ])
}

const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
const page = await browser.newPage()
for (const grain of NOISE_TILES) {
  const bytes = noiseToPng(await createNoise(grain), grain)
  writeFileSync(grain.file, bytes)
  console.log(`${grain.file} ${bytes.length}`)
}
await browser.close()
