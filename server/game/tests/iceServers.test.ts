import { createHmac } from 'node:crypto'
import { expect, it, vi } from 'vitest'
import { openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

const iceServers = [
  { urls: 'stun:stun.example' },
  { urls: ['turn:turn.example', 'turns:turn.example'], username: 'us', credential: 'for ever' },
]

/** Returns the ICE servers that the game server sends to this player. */
function requestIceServers(player: ScriptedPlayer): Promise<unknown> {
  return new Promise((resolve) => {
    player.onFrame = (frame) => Object(frame).type === 'ICE_SERVERS' && resolve(frame)
    player.socket.send(JSON.stringify({ type: 'GET_ICE_SERVERS', requestId: 'ice' }))
  })
}

it('only players with a seat receive a password for the TURN server, and it expires', async () => {
  const turnSecret = 'shared with the TURN server'
  await withServer({ settings: { iceServers, turnSecret } }, async ({ port }) => {
    const stranger = await ScriptedPlayer.connect(port)
    expect(await requestIceServers(stranger)).toMatchObject({ iceServers: [iceServers[0]], turnEnabled: false })
    const [host] = await openTable(port, 1)
    const result = Object(await requestIceServers(host))
    expect(result.turnEnabled).toBe(true)
    expect(result.iceServers[0]).toEqual(iceServers[0])
    const { urls, username, credential } = result.iceServers[1]
    expect(urls).toEqual(iceServers[1].urls)
    expect(credential).toBe(createHmac('sha1', turnSecret).update(username).digest('base64'))
    const hoursLeft = (Number(username.split(':')[0]) - Date.now() / 1000) / 3600
    expect(hoursLeft).toBeGreaterThan(1)
    expect(hoursLeft).toBeLessThan(12)
    for (const player of [stranger, host]) await player.leave()
  })
})

it('without a secret, no TURN server is used, and the log says so', async () => {
  const consoleWarn = vi.spyOn(console, 'warn').mockReturnValue()
  await withServer({ settings: { iceServers } }, async ({ port }) => {
    const [host] = await openTable(port, 1)
    expect(await requestIceServers(host)).toMatchObject({ iceServers: [iceServers[0]], turnEnabled: false })
    await host.leave()
  })
  expect(consoleWarn.mock.calls).toEqual([[expect.stringContaining('GAME_TURN_SECRET')]])
  consoleWarn.mockRestore()
})
