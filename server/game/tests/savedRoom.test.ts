import { closeSync, fdatasync, openSync } from 'node:fs'
import { mkdtemp, readdir, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { describe, expect, it, vi } from 'vitest'
import { ONLINE_MATCH_SETTINGS } from '../../../src/engine/match/matchSettings'
import { runMatch } from '../../../src/engine/match/runMatch'
import { openRoomStorage } from '../roomStorage'
import { parseSavedRoom } from '../savedRoom'
import { openTableFile } from '../tableFile'
import { openTable, withServer } from './openTable'

vi.mock('node:fs', async (importOriginal) => {
  const fs = await importOriginal<typeof import('node:fs')>()
  return { ...fs, fdatasync: vi.fn(fs.fdatasync) }
})

/** Adds the types of a value and of all its fields to `shape`. */
function addShape(value: unknown, path: string, shape: Map<string, Set<string>>): void {
  const kind = value === null ? 'null' : Array.isArray(value) ? 'list' : typeof value
  shape.set(path, (shape.get(path) ?? new Set()).add(kind))
  if (typeof value !== 'object' || value === null) return
  for (const [field, part] of Object.entries(value)) {
    const name = Array.isArray(value) ? '[]' : `.${field.replace(/^P[1-4]$/, 'seat')}`
    addShape(part, path + name, shape)
  }
}

const toLines = (shape: Map<string, Set<string>>) =>
  [...shape].map(([path, kinds]) => `${path}: ${[...kinds].sort().join(', ')}\n`).sort()

/** These tests fail when a saved field is added, removed or changed. Run them with `-u` once in that case. */
describe('the list of saved fields is up to date', () => {
  it('of rooms and seats', async () => {
    const folder = await mkdtemp(join(tmpdir(), 'velmora-tables-'))
    const shape = new Map<string, Set<string>>()
    await withServer({ storage: openRoomStorage(folder) }, async ({ port }) => {
      const [host] = await openTable(port, 1)
      await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    })
    const [name] = await readdir(folder)
    const file = openTableFile(join(folder, name))
    const { room, others, seats } = parseSavedRoom(file.read() ?? []).saved
    file.close()
    await rm(folder, { recursive: true })
    addShape({ room, others, seats: { P1: seats.P1 } }, 'table', shape)
    await expect(toLines(shape).join('')).toMatchFileSnapshot('../savedRoom.fields.txt')
  })

  it('of matches, whose version changes with the list: the next update then ends all running matches', async () => {
    const shape = new Map<string, Set<string>>()
    for (let seed = 1; seed <= 8; seed++) {
      // The settings are saved as well, but every server uses its own.
      runMatch(seed, ONLINE_MATCH_SETTINGS.levels, ONLINE_MATCH_SETTINGS, ({ match: { settings: _, ...match } }) =>
        addShape(match, 'match', shape),
      )
    }
    await expect(toLines(shape).join('')).toMatchFileSnapshot('../savedMatch.fields.txt')
  })
})

it('closes the file of a room that does not fit on a full disk', () => {
  /** Returns the lowest free file descriptor. The number increases if a file was left open. */
  const nextNumber = () => {
    const file = openSync('/dev/null', 'r')
    closeSync(file)
    return file
  }
  const before = nextNumber()
  expect(() => openTableFile('/dev/full')).toThrow()
  expect(nextNumber()).toBe(before)
})

it('flushes every change to the disk within seconds, and does nothing without changes', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'velmora-tables-'))
  await withServer({ storage: openRoomStorage(folder) }, async ({ port }) => {
    const [host] = await openTable(port, 1)
    for (const ready of [true, false]) {
      await host.ask('SET_READY', { ...host.seatFields, ready })
      vi.mocked(fdatasync).mockClear()
      await vi.waitFor(() => expect(fdatasync).toHaveBeenCalled(), 3000)
    }
    vi.mocked(fdatasync).mockClear()
    await new Promise((resolve) => setTimeout(resolve, 1500))
    expect(fdatasync).not.toHaveBeenCalled()
    await host.leave()
  })
  await rm(folder, { recursive: true })
})
