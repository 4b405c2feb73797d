import { closeSync, constants, fstatSync, openSync, readSync, writeSync } from 'node:fs'
import { crc32 } from 'node:zlib'

const HEAD_BYTES = 64
/** Each of the two halves holds a whole record and the changes after it. */
const HALF_BYTES = 32 * 1024
const FIRST_HALF = HEAD_BYTES
const SECOND_HALF = FIRST_HALF + HALF_BYTES
const HEAD = /^(\d+) (\d+) (\d+) *\n$/

/** Everybody's cards lie in there. */
const OWNER_ONLY = 0o600

export type TableFile = {
  /** Adds a line; false when there is no room, and everything has to be written anew. */
  add(line: string): boolean
  /** Puts one line in the place of all others. */
  replace(line: string): void
  /** The lines, or null for a record that is damaged or not whole. */
  read(): string[] | null
  close(): void
}

/**
 * The record of one table. What counts in it says its head: a line that the end of the process cut off was told to
 * nobody, and is passed over. Whatever else is missing or changed shows in the checksum. Lines go to one half of the file
 * until it is full, then a whole record begins the other one, so it never grows further.
 */
export function openTableFile(path: string): TableFile {
  const file = openSync(path, constants.O_RDWR | constants.O_CREAT, OWNER_ONLY)
  // All of its room is taken at once: whoever plays by now loses nothing when the disk fills up.
  if (fstatSync(file).size === 0) writeAll(file, Buffer.alloc(HEAD_BYTES + 2 * HALF_BYTES), 0)
  let { start, end, sum } = readHead(file) ?? { start: SECOND_HALF, end: SECOND_HALF, sum: 0 }

  function write(line: string, from: number, at: number, sumBefore: number): void {
    const bytes = Buffer.from(line)
    writeAll(file, bytes, at)
    const head = { start: from, end: at + bytes.length, sum: crc32(bytes, sumBefore) }
    writeAll(file, Buffer.from(`${`${head.start} ${head.end} ${head.sum}`.padEnd(HEAD_BYTES - 1)}\n`), 0)
    ;({ start, end, sum } = head)
  }

  return {
    add(line) {
      if (end + Buffer.byteLength(line) + 1 > start + HALF_BYTES) return false
      write(`${line}\n`, start, end, sum)
      return true
    },
    replace(line) {
      const other = start === FIRST_HALF ? SECOND_HALF : FIRST_HALF
      write(`${line}\n`, other, other, 0)
    },
    read() {
      const length = end - start
      if (length <= 0 || fstatSync(file).size < end) return null
      const bytes = Buffer.alloc(length)
      readSync(file, bytes, 0, length, start)
      return crc32(bytes) === sum ? bytes.toString().trimEnd().split('\n') : null
    },
    close: () => closeSync(file),
  }
}

function readHead(file: number): { start: number; end: number; sum: number } | null {
  const bytes = Buffer.alloc(HEAD_BYTES)
  readSync(file, bytes, 0, HEAD_BYTES, 0)
  const [, start, end, sum] = HEAD.exec(bytes.toString('latin1'))?.map(Number) ?? []
  return start === undefined ? null : { start, end, sum }
}

/** A full disk takes a part and says nothing. */
function writeAll(file: number, bytes: Buffer, at: number): void {
  if (writeSync(file, bytes, 0, bytes.length, at) < bytes.length) throw new Error('no space left on the disk')
}
