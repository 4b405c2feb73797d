import { rmSync } from 'node:fs'
import { claimFolder } from '../claimFolder'
import { changeLine, type KeptRoom, keptRoom, readKept, wholeLine } from './keptRoom'
import type { Room } from './room'
import { openTableFile, type TableFile } from './tableFile'
import { createTableFolder } from './tableFolder'

/** A table of a process that ended; a record of `null` cannot be read. */
export type FoundTable = { code: string; record: ReturnType<typeof readKept> | null }

export type TableKeeper = {
  /** What an earlier process left. To be asked once, before anything is kept. */
  find(): FoundTable[]
  /** Costs little when nothing has changed. Never throws: without a disk the tables go on all the same. */
  keep(room: Room): void
  erase(code: string): void
  /** What the next process will find. */
  codes(): string[]
  /** To be called every second: it notices a disk that is gone, and one that is back. A power cut loses no more. */
  lookAfter(rooms: Iterable<Room>): void
  /** From now on everything stays as it is, and the time that tables without a match have waited until now counts. */
  stop(atMs: number): void
  /** Lets the next server have the folder. */
  release(): Promise<void>
}

/** The keeper of a server whose tables end with it. */
export const NO_KEEPER: TableKeeper = {
  find: () => [],
  keep: () => {},
  erase: () => {},
  codes: () => [],
  lookAfter: () => {},
  stop: () => {},
  release: async () => {},
}

/** No more tables are written in one go when a disk is back, so that nobody waits for it. */
const MOST_AT_ONCE = 50

/**
 * Keeps each table in a file of its own, from which the next process brings it back. The system has what was written,
 * also when this process is killed the moment after; the disk has it a second later.
 */
export async function openTableKeeper(path: string): Promise<TableKeeper> {
  const release = await claimFolder(path)
  const folder = createTableFolder(path)
  const tables = new Map<string, { file: TableFile; kept: KeptRoom }>()
  const found = new Map<string, TableFile>()
  /** Codes of tables that were written since the disk last took them. */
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
      // An older state must not come back: cards would return to hands.
      erase(code)
      throw cause
    }
  }

  /** One after the other, so that a slow disk only falls behind. */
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
          // These files are of tables that have gone on without them.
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
        // Whoever thinks about a card may begin anew.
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
