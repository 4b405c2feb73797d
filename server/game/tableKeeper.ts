import { rmSync } from 'node:fs'
import { claimFolder } from '../claimFolder'
import { changeLine, type KeptRoom, keptRoom, readKept, wholeLine } from './keptRoom'
import type { Room } from './room'
import { openTableFile, type TableFile } from './tableFile'
import { createTableFolder } from './tableFolder'

/** A room that an earlier process has saved. `record` is `null` if it cannot be read. */
export type FoundTable = { code: string; record: ReturnType<typeof readKept> | null }

export type TableKeeper = {
  /** Returns the rooms of an earlier process. Call it once, before the first room is saved. */
  find(): FoundTable[]
  /** Saves the changes of a room. Never throws: without a disk, the rooms continue unsaved. */
  keep(room: Room): void
  erase(code: string): void
  /** Returns the codes of all saved rooms. */
  codes(): string[]
  /**
   * Flushes the files to the disk, and checks whether the disk is missing or available again. Call it every second,
   * because that is how much a power failure can lose.
   */
  lookAfter(rooms: Iterable<Room>): void
  /**
   * Stops saving. For rooms without a running match, `atMs` is saved as the time of the shutdown, so that the time
   * until then counts towards their deadlines.
   */
  stop(atMs: number): void
  /** Unlocks the folder for the next server. */
  release(): Promise<void>
}

/** For servers that do not save their rooms. */
export const NO_KEEPER: TableKeeper = {
  find: () => [],
  keep: () => {},
  erase: () => {},
  codes: () => [],
  lookAfter: () => {},
  stop: () => {},
  release: async () => {},
}

/** The number of rooms that are saved at once when the disk is available again, so that the server is not blocked. */
const MOST_AT_ONCE = 50

/**
 * Saves each room in a file of its own, from which the next process restores it. Written data survives if the process
 * is killed, and after a second also a power failure.
 */
export async function openTableKeeper(path: string): Promise<TableKeeper> {
  const release = await claimFolder(path)
  const folder = createTableFolder(path)
  const tables = new Map<string, { file: TableFile; kept: KeptRoom }>()
  const found = new Map<string, TableFile>()
  /** The codes of rooms that were written but not flushed to the disk yet. */
  const unsecured = new Set<string>()
  let isSecuring = false
  let hasTrouble = false
  let isStopped = false

  function noteTrouble(cause: unknown): void {
    if (!hasTrouble)
      console.error('game server: a restart would end tables, since the disk does not take them.', String(cause))
    hasTrouble = true
  }

  function erase(code: string): void {
    const file = tables.get(code)?.file ?? found.get(code)
    tables.delete(code)
    found.delete(code)
    try {
      file?.close()
      rmSync(folder.pathOf(code), { force: true })
    } catch (cause) {
      noteTrouble(cause)
    }
  }

  function write(room: Room): void {
    const { code, house } = room
    try {
      const known = tables.get(code)
      if (known) {
        const line = changeLine(known.kept, room, house.now())
        if (!line) return
        unsecured.add(code)
        if (!known.file.add(line)) known.file.replace(wholeLine(known.kept, house.now()))
        return
      }
      const table = { file: found.get(code) ?? openTableFile(folder.pathOf(code)), kept: keptRoom(room) }
      tables.set(code, table)
      unsecured.add(code)
      found.delete(code)
      table.file.replace(wholeLine(table.kept, house.now()))
    } catch (cause) {
      // The file contains an older state, in which played cards are back in the hands. It must not be restored.
      erase(code)
      throw cause
    }
  }

  /** Flushes one file after the other, so that a slow disk causes only a delay. */
  async function secure(): Promise<void> {
    if (isSecuring) return
    isSecuring = true
    for (const code of [...unsecured]) {
      unsecured.delete(code)
      await tables.get(code)?.file.secure()
    }
    isSecuring = false
  }

  function read(code: string): FoundTable {
    try {
      const file = openTableFile(folder.pathOf(code))
      found.set(code, file)
      const lines = file.read()
      if (!lines) throw new Error('it is damaged')
      return { code, record: readKept(lines) }
    } catch (cause) {
      console.error(`game server: the record of room ${code} cannot be read, so the room is closed.`, String(cause))
      return { code, record: null }
    }
  }

  return {
    find() {
      try {
        folder.open()
        return folder.codes().map(read)
      } catch (cause) {
        noteTrouble(cause)
        return []
      }
    },
    keep(room) {
      if (isStopped) return
      if (room.isClosed && room.record.owed().length === 0) {
        erase(room.code)
      } else if (!hasTrouble || tables.has(room.code)) {
        try {
          write(room)
        } catch (cause) {
          noteTrouble(cause)
        }
      }
    },
    erase,
    codes: () => [...tables.keys()],
    lookAfter(rooms) {
      if (isStopped) return
      void secure()
      try {
        if (!folder.isThere()) {
          noteTrouble(`${path} is gone`)
          for (const code of [...tables.keys()]) erase(code)
          folder.open()
          // The files in a folder that was missing are outdated, because the rooms have changed since.
          for (const code of folder.codes()) rmSync(folder.pathOf(code))
        }
        if (!hasTrouble) return
        const missing = [...rooms].filter(({ code }) => !tables.has(code))
        for (const room of missing.slice(0, MOST_AT_ONCE)) write(room)
        if (missing.length > MOST_AT_ONCE) return
        hasTrouble = false
        console.log('game server: the disk takes the tables again, so they outlive a restart.')
      } catch (cause) {
        noteTrouble(cause)
      }
    },
    stop(atMs) {
      isStopped = true
      for (const { file, kept } of tables.values()) {
        // Running matches are skipped, because the time limit of the current turn starts again after the restart.
        if (kept.match && kept.room.overAtMs === null) continue
        try {
          if (!file.add(JSON.stringify({ atMs }))) file.replace(wholeLine(kept, atMs))
        } catch (cause) {
          noteTrouble(cause)
        }
      }
    },
    release,
  }
}
