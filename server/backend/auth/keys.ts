import { randomBytes } from 'node:crypto'
import { readFile, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import * as v from 'valibot'
import { hasErrorCode } from '../../startupError'

const Secret = v.pipe(v.string(), v.minLength(1))
const Keys = v.object({ tokenSecret: Secret, serviceKey: Secret })
export type Keys = v.InferOutput<typeof Keys>

/** Returns undefined if the text of `keys.json` is damaged. */
export function parseKeys(text: string): Keys | undefined {
  try {
    return v.parse(Keys, JSON.parse(text))
  } catch {
    return undefined
  }
}

/** Returns the secrets of this installation, which are created on its first start. */
export async function openKeys(dataDir: string): Promise<Keys> {
  const path = join(dataDir, 'keys.json')
  const text = await readFile(path, 'utf8').catch((cause: unknown) => {
    if (!hasErrorCode(cause, 'ENOENT')) throw cause
  })
  const storedKeys = text === undefined ? undefined : parseKeys(text)
  if (storedKeys) return storedKeys
  if (text !== undefined) {
    // The damaged file is kept, because a person may be able to repair it.
    await rename(path, `${path}.damaged`)
    console.warn(`${path} was damaged. There are new keys now, so all players have to sign in again.`)
  }
  const keys = { tokenSecret: randomBytes(32).toString('base64url'), serviceKey: randomBytes(32).toString('base64url') }
  // Writes to a temporary file first, because a truncated file would sign out all players.
  await writeFile(`${path}.new`, JSON.stringify(keys), { mode: 0o600, flush: true })
  await rename(`${path}.new`, path)
  return keys
}
