import { expect, it } from 'vitest'
import { createGameServer } from '../gameServer'
import { findLeak } from './findLeak'
import { NO_LIMITS, openTable } from './openTable'

it('plays whole matches with every number of bots, and never sends a hidden card', async () => {
  const server = await createGameServer({ port: 0, settings: { matchScale: 0.002, rates: NO_LIMITS } })
  const leaks: string[] = []
  let frames = 0

  async function playMatch(humans: number): Promise<void> {
    const players = await openTable(server.port, humans)
    for (const player of players) {
      player.onFrame = (frame) => {
        frames += 1
        const leak = findLeak(frame, player.seat, player.table)
        if (leak) leaks.push(`${player.seat} of ${humans} people saw ${leak}: ${JSON.stringify(frame)}`)
      }
      player.play()
    }
    const [host] = players
    const start = humans === 4 ? 'START_MATCH' : 'START_MATCH_WITH_BOTS'
    expect(await host.errorOrOk(host.ask(start, host.seatFields))).toBe('OK')
    const end = await host.until(
      ({ phase, matchScore }) => phase === 'CLOSED' && matchScore && Math.min(matchScore.TeamA, matchScore.TeamB) <= 0,
      'the end of the match',
    )
    expect(end.abandoned).toBeUndefined()
    expect(end.players.map((player) => player.isBot)).toEqual([0, 1, 2, 3].map((seat) => seat >= humans))
    await Promise.all(players.map((player) => player.leave()))
  }

  await Promise.all([1, 2, 3, 4].map(playMatch))
  expect(leaks).toEqual([])
  expect(frames).toBeGreaterThan(1000)
  await server.close()
})
