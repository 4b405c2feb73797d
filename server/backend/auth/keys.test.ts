/*
 * Checks that openKeys recovers from a damaged keys.json: it creates and stores new secrets, warns
 * once and keeps the damaged text in a second file.
 */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished, vi } from 'vitest'
import { openKeys } from './keys'

// The first two texts are not valid JSON. The third one is, but its empty serviceKey breaks the
// minimum length of 1.
it.each(['', '{"tokenSecret":"a', '{"tokenSecret":"a","serviceKey":""}'])(
  'replaces damaged keys, and says what that means for players: %j',
  async (damagedText) => {
    const folder = await mkdtemp(join(tmpdir(), 'velmora-keys-'))
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    onTestFinished(async () => {
      warn.mockRestore()
      await rm(folder, { recursive: true })
    })
    const path = join(folder, 'keys.json')
    await writeFile(path, damagedText)
    const keys = await openKeys(folder)
    expect(keys.tokenSecret.length).toBeGreaterThan(30)
    expect(await openKeys(folder)).toEqual(keys)
    // Two calls of openKeys but one warning: the second call found the new keys intact.
    expect(warn.mock.calls).toEqual([[expect.stringMatching(/sign in again/)]])
    expect(await readFile(`${path}.damaged`, 'utf8')).toBe(damagedText)
  },
)
