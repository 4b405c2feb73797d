import { mkdirSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

const SUFFIX = '.table'

/** Where the tables lie while no server runs, each in a file named after its code. */
export function createTableFolder(path: string) {
  let id: number | null = null

  return {
    open(): void {
      mkdirSync(path, { recursive: true, mode: 0o700 })
      id = statSync(path).ino
    },
    /** False when the disk is gone, also when another folder has taken the place of this one. */
    isThere: () => id !== null && statSync(path, { throwIfNoEntry: false })?.ino === id,
    pathOf: (code: string) => join(path, `${code}${SUFFIX}`),
    codes: () =>
      readdirSync(path)
        .filter((name) => name.endsWith(SUFFIX))
        .map((name) => name.slice(0, -SUFFIX.length)),
  }
}
