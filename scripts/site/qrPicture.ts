import { crc32, deflateSync } from 'node:zlib'
import qrcode from 'qrcode-generator'

const SIZE = 264
/** White cells around the code, without which cameras don't find it. */
const MARGIN = 4

/** A PNG of one bit a dot, 264 dots wide, that a phone's camera reads as the text. */
export function qrPicture(text: string): Buffer {
  const code = qrcode(0, 'M')
  code.addData(text)
  code.make()
  const cells = code.getModuleCount()
  const scale = Math.floor(SIZE / (cells + 2 * MARGIN))
  const start = Math.floor((SIZE - cells * scale) / 2)
  const isDark = (x: number, y: number) => {
    const [column, row] = [x, y].map((dot) => Math.floor((dot - start) / scale))
    return Math.min(column, row) >= 0 && Math.max(column, row) < cells && code.isDark(row, column)
  }

  // Each line begins with a byte that says it is stored as it is.
  const line = 1 + SIZE / 8
  const dots = Buffer.alloc(line * SIZE)
  for (let y = 0; y < SIZE; y++)
    for (let x = 0; x < SIZE; x++) if (!isDark(x, y)) dots[y * line + 1 + (x >> 3)] |= 128 >> (x & 7)

  const header = Buffer.alloc(13)
  header.writeUInt32BE(SIZE, 0)
  header.writeUInt32BE(SIZE, 4)
  header[8] = 1
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(dots)),
    chunk('IEND', Buffer.alloc(0)),
  ])
}

function chunk(name: string, data: Buffer): Buffer {
  const content = Buffer.concat([Buffer.from(name), data])
  const [length, check] = [Buffer.alloc(4), Buffer.alloc(4)]
  length.writeUInt32BE(data.length)
  check.writeUInt32BE(crc32(content))
  return Buffer.concat([length, content, check])
}
