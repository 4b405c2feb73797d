import { expect, it } from 'vitest'
import { createGameServer } from '../gameServer'
import { openTable } from './openTable'

it('opens its tables once the backend knows that the former ones are lost, and says so again when it stops', async () => {
  const calls: string[] = []
  let isListening = false
  const opening = createGameServer({
    port: 0,
    backend: {
      userIdOf: async (token) => token,
      async call(name) {
        calls.push(name)
        expect(isListening || name === 'server_rooms_lost_v1').toBe(true)
        if (calls.length < 2) throw new Error('The backend is starting')
        return { ok: true }
      },
    },
  })
  const server = await opening
  isListening = true
  expect(calls).toEqual(['server_rooms_lost_v1', 'server_rooms_lost_v1'])
  const [host] = await openTable(server.port, 1, ['user-1'])
  await host.ask('START_MATCH_WITH_BOTS', host.at)
  await server.close()
  expect(calls.at(-1)).toBe('server_rooms_lost_v1')
  expect(calls).toContain('server_match_start_v1')
})
