import { existsSync } from 'node:fs'
import { chmod, mkdir, rm, stat, writeFile } from 'node:fs/promises'
import { connect } from 'node:net'
import { join, resolve } from 'node:path'
import { fileProblem } from './fileProblem'
import { createTableFolder } from './game/tableFolder'
import { lockFile } from './lockFile.mjs'
import { hasErrorCode, StartupError } from './startupError'

const KEY_FILES = ['keys.json', 'keys.json.new', 'keys.json.damaged']

/**
 * Locks the data folder for this process, because two servers would destroy the database and the tables. Call it before
 * anything in the folder is opened or changed. Returns a function that unlocks the folder.
 */
export async function lockDataFolder(dataDir: string): Promise<() => void> {
  await mkdir(dataDir, { recursive: true, mode: 0o700 }).catch((cause: unknown) => {
    if (fileProblem(cause)) throw cause
    throw new StartupError(`The data folder ${resolve(dataDir)} cannot be created. Set DATA_DIR to another folder.`)
  })
  const unlock = await lockFile(lockPath(dataDir))
  if (unlock && !(await isUsedByEarlierVersion(dataDir))) return unlock
  unlock?.()
  throw new StartupError(
    `The data folder ${resolve(dataDir)} is in use by another server. Stop that one first, or set DATA_DIR to another ` +
      'folder, and PORT and GAME_PORT to free ports.',
  )
}

/**
 * Servers before January 2027 hold this socket instead of the lock. A container platform may start the first container
 * of a newer version while the old one is still running.
 */
const isUsedByEarlierVersion = (dataDir: string) =>
  new Promise<boolean>((resolve) => {
    const socket = connect(join(dataDir, 'tables.lock'), () => {
      socket.destroy()
      resolve(true)
    }).on('error', () => resolve(false))
  })

/** Locks the data folder of a game server, which also runs without a disk. Its tables are then not saved. */
export async function lockFolderOfTables(dataDir: string): Promise<void> {
  await lockDataFolder(dataDir).catch((cause: unknown) => {
    if (existsSync(lockPath(dataDir)) && !hasErrorCode(cause, 'EROFS')) throw cause
  })
}

const lockPath = (dataDir: string) => join(dataDir, 'server.lock')

/** Deletes all data of the server. Other files stay, because the folder may also be used for something else. */
export async function deleteData(dataDir: string): Promise<void> {
  const tables = createTableFolder(join(dataDir, 'tables'))
  if (existsSync(join(dataDir, 'tables'))) for (const code of tables.codes()) await rm(tables.pathOf(code))
  for (const name of KEY_FILES) await rm(join(dataDir, name), { force: true })
  // Because of this file, the backend creates a new database. It then deletes all photos that are not in the database.
  await writeFile(join(dataDir, 'database.unfinished'), '')
}

/**
 * Closes the server's own data to other users of this computer. The data folder itself stays as it is, because others
 * may use it as well. Disks without access rights are ignored.
 */
export async function closeToOtherUsers(dataDir: string): Promise<void> {
  for (const name of ['database', 'files', 'tables', ...KEY_FILES]) {
    const path = join(dataDir, name)
    const entry = await stat(path).catch(() => undefined)
    if (entry) await chmod(path, entry.mode & 0o700).catch(() => {})
  }
}
