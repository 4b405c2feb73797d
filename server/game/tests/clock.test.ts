import { afterEach, it, vi } from 'vitest'
import { openTable, withServer } from './openTable'

afterEach(() => vi.restoreAllMocks())

it('the match continues when the clock of the machine is set back', async () => {
  await withServer({ settings: { clockScale: 0.01 } }, async ({ port }) => {
    const [player] = await openTable(port, 1)
    await player.ask('START_MATCH_WITH_BOTS', player.seatFields)
    await player.until((table) => table.askTimingWindow, 'the first window')
    const { now } = Date
    vi.spyOn(Date, 'now').mockImplementation(() => now() - 3_600_000)
    await player.until((table) => table.completedTrickCount, 'a trick')
    await player.leave()
  })
})
