import { crc32, deflateSync } from 'node:zlib'
import qrcode from 'qrcode-generator'

const SIZE = 264
/** Width of the white border, in cells. Cameras need it to detect the code. */
const MARGIN = 4

/** Returns a QR code as a black-and-white PNG, 264 pixels wide. */
export function qrCodePng(text: string): Buffer {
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

  // In a PNG, each row starts with a byte for its filter; 0 means none.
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
