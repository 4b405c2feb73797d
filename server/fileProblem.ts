import { accessSync, constants, readdirSync, statfsSync } from 'node:fs'
import { join } from 'node:path'

/** With less free space than this, a disk counts as full. The database allocates 16 MB at a time. */
export const MIN_FREE_MEGABYTES = 32

const DISK_FULL = 'the disk is full'
/** The problems that the operator can solve, with the operating system's messages for them. */
const PROBLEMS = [
  { message: /no space left on device|quota exceeded/i, problem: DISK_FULL },
  { message: /read-only file system/i, problem: 'the disk is read-only' },
  { message: /i\/o error/i, problem: 'the disk does not work properly' },
  {
    message: /permission denied|operation not permitted/i,
    problem:
      'it belongs to another user, or a file in it does. If the game was once started with sudo, run ' +
      '`sudo chown -R $(id -un) .` in its folder',
  },
]

/**
 * Returns why a file or folder cannot be used, if an error of Node or of the database says so. The beginning of the
 * message distinguishes these errors from those about players without permission.
 */
export function fileProblem(cause: unknown): string | undefined {
  if (!(cause instanceof Error) || !/^(E[A-Z]+:|could not) /.test(cause.message)) return undefined
  return PROBLEMS.find(({ message }) => message.test(cause.message))?.problem
}

/**
 * Returns why a folder cannot be used, or undefined if it can. Checks all of its files, so use it only if an error does
 * not tell its reason. Files that are only replaced may be read-only, because that needs no access to the old file.
 */
export function findFolderProblem(folder: string, use: 'change files' | 'replace files'): string | undefined {
  try {
    accessSync(folder, constants.R_OK | constants.W_OK)
    for (const entry of readdirSync(folder, { recursive: true, withFileTypes: true }))
      if (use === 'change files' || entry.isDirectory())
        accessSync(join(entry.parentPath, entry.name), constants.R_OK | constants.W_OK)
    return isDiskFull(folder) ? DISK_FULL : undefined
  } catch (cause) {
    return fileProblem(cause)
  }
}

/** Some disks do not tell their size, and some have no limit for the number of files. Both are then 0. */
function isDiskFull(folder: string): boolean {
  const { blocks, bavail, bsize, files, ffree } = statfsSync(folder)
  return (blocks > 0 && (bavail * bsize) / 1024 / 1024 < MIN_FREE_MEGABYTES) || (files > 0 && ffree === 0)
}
