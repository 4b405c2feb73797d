import type { RoomRequest } from '../../engine/wire/roomRequests'
import { createGameConnection } from './gameConnection'
import type { RequestOutcome } from './request'

/** Sends a request over a connection of its own, for example after the page has closed the other one. */
export async function requestOnce(frame: RoomRequest): Promise<RequestOutcome> {
  const connection = createGameConnection({ autoConnect: true })
  const hasConnected = new Promise<void>((resolve) => {
    connection.subscribe(() => connection.state().connection.status !== 'connecting' && resolve())
  })
  const stop = connection.start()
  await hasConnected
  const outcome = await connection.request(frame)
  stop()
  return outcome
}
