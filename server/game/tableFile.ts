import { closeSync, constants, fdatasync, fstatSync, openSync, readSync, writeSync } from 'node:fs'
import { crc32 } from 'node:zlib'

/**
 * The operating system writes data in memory pages of this size. If the process is killed during a write, only complete
 * memory pages are written.
 */
const PAGE_BYTES = 4096
const HALF_BYTES = 8 * PAGE_BYTES
const FILE_BYTES = 2 * HALF_BYTES + PAGE_BYTES
/** The file has two halves. The byte at this position says which half is in use. */
const ACTIVE_HALF_POSITION = 2 * HALF_BYTES
const HALVES = 'AB'

/** The error message for a full disk. `writeSync` does not throw in this case, but writes only a part of the data. */
const DISK_FULL = 'no space left on the disk'

/** Only the server's own user may read the file, because it contains the cards of all players. */
const OWNER_ONLY = 0o600

export type TableFile = {
  /** Appends a line. Returns false if there is no space left, so that `replace` is needed. */
  add(line: string): boolean
  /** Replaces all lines by a single one. */
  replace(line: string): void
  /** Returns all lines, or null if the record is damaged or incomplete. */
  read(): string[] | null
  /** Flushes the file to the disk, which is needed only to survive a power failure. The game does not wait for it. */
  flush(): Promise<void>
  close(): void
}

/**
 * The saved record of one room. The file has two halves: lines are appended to one of them until it is full, and then a
 * complete record starts the other one. A change therefore needs a single short write, and the file never grows, so a
 * full disk does not affect rooms that are already saved.
 */
export function openTableFile(path: string): TableFile {
  const file = openSync(path, constants.O_RDWR | constants.O_CREAT, OWNER_ONLY)
  try {
    if (fstatSync(file).size === 0) writeAll(file, Buffer.alloc(FILE_BYTES), 0)
  } catch (cause) {
    // The caller tries again every second, so an open file would leak each time.
    closeSync(file)
    throw cause
  }
  const hasFullSize = fstatSync(file).size === FILE_BYTES
  /** The half in use: 0 or 1, or -1 for a new file. */
  let half = HALVES.indexOf(readAt(file, ACTIVE_HALF_POSITION, 1).toString('latin1'))
  /** The position for the next line. */
  let end = HALF_BYTES

  return {
    add(line) {
      const text = withChecksum(line)
      const length = Buffer.byteLength(text)
      if (end + length > HALF_BYTES) return false
      // Written as a string, which avoids creating a buffer.
      if (writeSync(file, text, half * HALF_BYTES + end) < length) throw new Error(DISK_FULL)
      end += length
      return true
    },
    replace(line) {
      const text = withChecksum(line)
      const length = Buffer.byteLength(text)
      if (length > HALF_BYTES) throw new Error('the table is too large for its file')
      const bytes = Buffer.alloc(HALF_BYTES)
      bytes.write(text)
      const otherHalf = half === 0 ? 1 : 0
      writeAll(file, bytes, otherHalf * HALF_BYTES)
      writeAll(file, Buffer.from(HALVES[otherHalf]), ACTIVE_HALF_POSITION)
      half = otherHalf
      end = length
    },
    read: () => (hasFullSize && half >= 0 ? parseRecords(readAt(file, half * HALF_BYTES, HALF_BYTES)) : null),
    // Errors are ignored here, because the next write reports them as well.
    flush: () => new Promise((resolve) => fdatasync(file, () => resolve())),
    close: () => closeSync(file),
  }
}

function withChecksum(line: string): string {
  return `${crc32(line)} ${line}\n`
}

/** The space after the last line is filled with zeros. */
function parseRecords(bytes: Buffer): string[] | null {
  const length = bytes.findLastIndex((byte) => byte !== 0) + 1
  const lines = bytes.toString('utf8', 0, length).split('\n')
  // If the last line is cut off at the end of a memory page, the process was killed while it wrote the line. The line
  // can be ignored, because its change was not sent to any player.
  const isCutOff = length % PAGE_BYTES === 0
  if (lines.pop() !== '' && !isCutOff) return null
  const texts = lines.map((line) => line.slice(line.indexOf(' ') + 1))
  return lines.length > 0 && lines.every((line, index) => `${line}\n` === withChecksum(texts[index])) ? texts : null
}

function readAt(file: number, from: number, length: number): Buffer {
  const bytes = Buffer.alloc(length)
  readSync(file, bytes, 0, length, from)
  return bytes
}

function writeAll(file: number, bytes: Buffer, position: number): void {
  if (writeSync(file, bytes, 0, bytes.length, position) < bytes.length) throw new Error(DISK_FULL)
}
