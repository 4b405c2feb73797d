import { mkdirSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

const SUFFIX = '.table'

/** The folder with the saved rooms. Each room has its own file, which is named after the room's code. */
export function createTableFolder(path: string) {
  let id: number | null = null

  return {
    open(): void {
      mkdirSync(path, { recursive: true, mode: 0o700 })
      id = statSync(path).ino
    },
    /** Returns false if the disk is missing, or if another folder has replaced this one. */
    isAvailable: () => id !== null && statSync(path, { throwIfNoEntry: false })?.ino === id,
    pathOf: (code: string) => join(path, `${code}${SUFFIX}`),
    codes: () =>
      readdirSync(path)
        .filter((name) => name.endsWith(SUFFIX))
        .map((name) => name.slice(0, -SUFFIX.length)),
  }
}
