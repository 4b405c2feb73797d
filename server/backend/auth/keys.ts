import { randomBytes } from 'node:crypto'
import { readFile, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'

export type Keys = { tokenSecret: string; serviceKey: string }

/** Returns the secrets of this installation, which are created on its first start. */
export async function openKeys(dataDir: string): Promise<Keys> {
  const path = join(dataDir, 'keys.json')
  try {
    return JSON.parse(await readFile(path, 'utf8'))
  } catch (cause) {
    if ((cause as NodeJS.ErrnoException).code !== 'ENOENT') throw cause
  }
  const keys = { tokenSecret: randomBytes(32).toString('base64url'), serviceKey: randomBytes(32).toString('base64url') }
  // Writes to a temporary file first, because a truncated file would make every later start fail.
  await writeFile(`${path}.new`, JSON.stringify(keys), { mode: 0o600, flush: true })
  await rename(`${path}.new`, path)
  return keys
}
