import { fileProblem, findFolderProblem } from './fileProblem'

/** The database's error codes for files that are damaged or missing. */
const DAMAGE_CODES = ['XX001', 'XX002', '58P01']

/** An error that the person who starts the server can fix. Only its message is printed, without a stack trace. */
export class StartupError extends Error {}

/** Without `instanceof Error`, because tests run in a VM context, where errors of Node have another class. */
export const hasErrorCode = (cause: unknown, code: string) =>
  typeof cause === 'object' && cause !== null && 'code' in cause && cause.code === code

/** Nobody loses data by doing what the message says. */
export const damagedDatabaseError = () =>
  new StartupError(
    'The database cannot be opened, probably because it is damaged. Restore a backup of the whole data folder. Without ' +
      'one, set DATA_DIR to a new folder: the game then begins without players, and the old folder stays as it is.',
  )

/**
 * Exits with one sentence if the error is a `StartupError` or about a file that cannot be used. Other errors are bugs and
 * are thrown again, with their stack trace.
 */
export function exitWithReason(cause: unknown): never {
  const error = cause instanceof StartupError ? cause : (fileError(cause) ?? damageError(cause))
  if (!error) throw cause
  console.error(error.message)
  process.exit(1)
}

const unusableError = (path: unknown, problem: string) =>
  new StartupError(`The server cannot use ${path}, because ${problem}.`)

function fileError(cause: unknown): StartupError | undefined {
  const problem = fileProblem(cause)
  if (!problem) return undefined
  return unusableError(cause instanceof Error && 'path' in cause ? cause.path : 'its data folder', problem)
}

/** Throws an error if the disk is full, or if this process may not use the files in the folder as intended. */
export function ensureUsable(folder: string, use: 'change files' | 'replace files'): void {
  const problem = findFolderProblem(folder, use)
  if (problem) throw unusableError(folder, problem)
}

const damageError = (cause: unknown): StartupError | undefined =>
  DAMAGE_CODES.some((code) => hasErrorCode(cause, code)) ? damagedDatabaseError() : undefined
