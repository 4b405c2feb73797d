import { accessSync, constants, rmSync } from 'node:fs'
import type { Room } from './room'
import { parseSavedRoom, type SavedRoom, serializeChanges, serializeRoom, toSavedRoom } from './savedRoom'
import { openTableFile, type TableFile } from './tableFile'
import { createTableFolder } from './tableFolder'

/** A room that an earlier process has saved. `record` is `null` if it cannot be read. */
type RestoredTable = { code: string; record: ReturnType<typeof parseSavedRoom> | null }

export type RoomStorage = {
  /** Returns the rooms of an earlier process. Call it once, before the first room is saved. */
  loadRooms(): RestoredTable[]
  /** Saves the changes of a room. Never throws: without a disk, the rooms continue unsaved. */
  saveRoom(room: Room): void
  erase(code: string): void
  /** Returns the codes of all saved rooms. */
  codes(): string[]
  /**
   * Flushes the files to the disk, and checks whether the disk is missing or available again. Call it every second,
   * because a power failure loses all changes since the last call.
   */
  checkDisk(rooms: Iterable<Room>): void
  /**
   * Stops saving. Rooms without a running match also store the time of the shutdown: after the restart, their
   * deadlines are postponed by the downtime.
   */
  stop(atMs: number): void
}

/** A storage that saves nothing: all rooms end with the process. */
export const NO_STORAGE: RoomStorage = {
  loadRooms: () => [],
  saveRoom: () => {},
  erase: () => {},
  codes: () => [],
  checkDisk: () => {},
  stop: () => {},
}

/** When the disk is available again, the rooms are saved in batches of this size, so that the server is not blocked. */
const MAX_BATCH_SIZE = 50

/**
 * Saves each room in a file of its own, from which the next process restores it. Written data survives a crash of the
 * process, and after about a second also a power failure.
 */
export function openRoomStorage(path: string): RoomStorage {
  const folder = createTableFolder(path)
  const tables = new Map<string, { file: TableFile; saved: SavedRoom }>()
  const tableFiles = new Map<string, TableFile>()
  /** The codes of rooms that were written but not flushed to the disk yet. */
  const unflushedCodes = new Set<string>()
  let isFlushing = false
  let hasDiskProblem = false
  let isStopped = false

  function reportDiskProblem(cause: unknown): void {
    if (!hasDiskProblem)
      console.error('game server: the tables cannot be saved, so a restart would end them.', String(cause))
    hasDiskProblem = true
  }

  function erase(code: string): void {
    const file = tables.get(code)?.file ?? tableFiles.get(code)
    tables.delete(code)
    tableFiles.delete(code)
    try {
      file?.close()
      rmSync(folder.pathOf(code), { force: true })
    } catch (cause) {
      reportDiskProblem(cause)
    }
  }

  function write(room: Room): void {
    const { code, context } = room
    try {
      const savedTable = tables.get(code)
      if (savedTable) {
        const line = serializeChanges(savedTable.saved, room, context.now())
        if (!line) return
        unflushedCodes.add(code)
        if (!savedTable.file.add(line)) savedTable.file.replace(serializeRoom(savedTable.saved, context.now()))
        return
      }
      const table = { file: tableFiles.get(code) ?? openTableFile(folder.pathOf(code)), saved: toSavedRoom(room) }
      tables.set(code, table)
      unflushedCodes.add(code)
      tableFiles.delete(code)
      table.file.replace(serializeRoom(table.saved, context.now()))
    } catch (cause) {
      // Deletes the file after a failed write. Its older state must not be restored, because players would get back
      // cards that they have played since.
      erase(code)
      throw cause
    }
  }

  /** Flushes one file after the other, so that a slow disk causes only a delay. */
  async function flushFiles(): Promise<void> {
    if (isFlushing) return
    isFlushing = true
    for (const code of [...unflushedCodes]) {
      unflushedCodes.delete(code)
      await tables.get(code)?.file.flush()
    }
    isFlushing = false
  }

  function readTable(code: string): RestoredTable {
    try {
      const file = openTableFile(folder.pathOf(code))
      tableFiles.set(code, file)
      const lines = file.read()
      if (!lines) throw new Error('it is damaged')
      return { code, record: parseSavedRoom(lines) }
    } catch (cause) {
      console.error(`game server: the record of room ${code} cannot be read, so the room is closed.`, String(cause))
      return { code, record: null }
    }
  }

  return {
    loadRooms() {
      try {
        folder.open()
        return folder.codes().map(readTable)
      } catch (cause) {
        reportDiskProblem(cause)
        return []
      }
    },
    saveRoom(room) {
      if (isStopped) return
      if (room.isClosed && room.record.pendingCalls().length === 0) {
        erase(room.code)
      } else if (!hasDiskProblem || tables.has(room.code)) {
        try {
          write(room)
        } catch (cause) {
          reportDiskProblem(cause)
        }
      }
    },
    erase,
    codes: () => [...tables.keys()],
    checkDisk(rooms) {
      if (isStopped) return
      void flushFiles()
      try {
        if (!folder.isAvailable()) {
          reportDiskProblem(`${path} is gone`)
          for (const code of [...tables.keys()]) erase(code)
          folder.open()
          // If the folder was missing for a while, its files are outdated, because the rooms have changed since.
          for (const code of folder.codes()) rmSync(folder.pathOf(code))
        }
        if (!hasDiskProblem) return
        accessSync(path, constants.R_OK | constants.W_OK)
        const unsavedRooms = [...rooms].filter(({ code }) => !tables.has(code))
        for (const room of unsavedRooms.slice(0, MAX_BATCH_SIZE)) write(room)
        if (unsavedRooms.length > MAX_BATCH_SIZE) return
        hasDiskProblem = false
        console.log('game server: the tables are saved again, so they survive a restart.')
      } catch (cause) {
        reportDiskProblem(cause)
      }
    },
    stop(atMs) {
      isStopped = true
      for (const { file, saved } of tables.values()) {
        // Running matches are skipped, because the time limit of the current turn starts again after the restart.
        if (saved.match && saved.room.overAtMs === null) continue
        try {
          if (!file.add(JSON.stringify({ atMs }))) file.replace(serializeRoom(saved, atMs))
        } catch (cause) {
          reportDiskProblem(cause)
        }
      }
    },
  }
}
