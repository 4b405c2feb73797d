import { closeSync, constants, fdatasync, fstatSync, openSync, readSync, writeSync } from 'node:fs'
import { crc32 } from 'node:zlib'

/** The system takes a page of a write at a time, and a process may be killed in between. */
const PAGE_BYTES = 4096
const HALF_BYTES = 8 * PAGE_BYTES
const FILE_BYTES = 2 * HALF_BYTES + PAGE_BYTES
/** Says which half counts. */
const HEAD_AT = 2 * HALF_BYTES
const HALVES = 'AB'

/** A full disk takes a part and says nothing. */
const DISK_FULL = 'no space left on the disk'

/** Everybody's cards lie in there. */
const OWNER_ONLY = 0o600

export type TableFile = {
  /** Adds a line; false when there is no room, and everything has to be written anew. */
  add(line: string): boolean
  /** Puts one line in the place of all others. */
  replace(line: string): void
  /** The lines, or null for a record that is damaged or not whole. */
  read(): string[] | null
  /** Has the disk take what the system holds: only that outlives a power cut. Nobody's card waits for it. */
  secure(): Promise<void>
  close(): void
}

/**
 * The record of one table. Lines go to one half of the file until it is full; then a whole record begins the other one. So
 * each change costs one short write, and the file never grows: whoever plays already loses nothing when the disk fills up.
 */
export function openTableFile(path: string): TableFile {
  const file = openSync(path, constants.O_RDWR | constants.O_CREAT, OWNER_ONLY)
  try {
    if (fstatSync(file).size === 0) writeAll(file, Buffer.alloc(FILE_BYTES), 0)
  } catch (cause) {
    // It is tried again every second, and each open file would take one from those that connections need.
    closeSync(file)
    throw cause
  }
  const isWhole = fstatSync(file).size === FILE_BYTES
  /** Neither of them before the first line. */
  let half = HALVES.indexOf(readAt(file, HEAD_AT, 1).toString('latin1'))
  /** Where the next line goes. */
  let end = HALF_BYTES

  return {
    add(line) {
      const text = withSum(line)
      const length = Buffer.byteLength(text)
      if (end + length > HALF_BYTES) return false
      // The line is written as a text, which saves making a buffer of it.
      if (writeSync(file, text, half * HALF_BYTES + end) < length) throw new Error(DISK_FULL)
      end += length
      return true
    },
    replace(line) {
      const text = withSum(line)
      const length = Buffer.byteLength(text)
      if (length > HALF_BYTES) throw new Error('the table is too large for its file')
      const bytes = Buffer.alloc(HALF_BYTES)
      bytes.write(text)
      const other = half === 0 ? 1 : 0
      writeAll(file, bytes, other * HALF_BYTES)
      writeAll(file, Buffer.from(HALVES[other]), HEAD_AT)
      half = other
      end = length
    },
    read: () => (isWhole && half >= 0 ? readLines(readAt(file, half * HALF_BYTES, HALF_BYTES)) : null),
    // A disk that fails says so at the next write, too.
    secure: () => new Promise((done) => fdatasync(file, () => done())),
    close: () => closeSync(file),
  }
}

function withSum(line: string): string {
  return `${crc32(line)} ${line}\n`
}

/** Behind the last line there are only zeros. */
function readLines(bytes: Buffer): string[] | null {
  const length = bytes.findLastIndex((byte) => byte !== 0) + 1
  const lines = bytes.toString('utf8', 0, length).split('\n')
  // Cut off by the end of its process, and so told to nobody.
  const isCutOff = length % PAGE_BYTES === 0
  if (lines.pop() !== '' && !isCutOff) return null
  const texts = lines.map((line) => line.slice(line.indexOf(' ') + 1))
  return lines.length > 0 && lines.every((line, at) => `${line}\n` === withSum(texts[at])) ? texts : null
}

function readAt(file: number, from: number, length: number): Buffer {
  const bytes = Buffer.alloc(length)
  readSync(file, bytes, 0, length, from)
  return bytes
}

function writeAll(file: number, bytes: Buffer, at: number): void {
  if (writeSync(file, bytes, 0, bytes.length, at) < bytes.length) throw new Error(DISK_FULL)
}
