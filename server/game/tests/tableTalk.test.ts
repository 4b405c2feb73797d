import { setTimeout as sleep } from 'node:timers/promises'
import { expect, it } from 'vitest'
import { readChatMessage, readReply, SEAT_LOST } from '../../../src/engine/wire/serverFrames'
import { NO_LIMITS, openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

/** The match is short, and ten minutes afterwards take six seconds. */
const settings = {
  clockScale: 0.01,
  matchScale: 0.2,
  begin: { handNumber: 9, lifelines: { A: 1, B: 1 } },
  rates: NO_LIMITS,
}

it('a finished table stays open while its players write or talk, and says why it closes', async () => {
  await withServer({ settings }, async ({ port }) => {
    const players = await openTable(port, 2)
    const [host, friend] = players
    const { roomId } = host
    const closings: unknown[] = []
    for (const player of players) {
      player.onFrame = (frame) => {
        const reply = readReply(frame)
        if (reply?.requestId === SEAT_LOST) closings.push(reply.reason)
      }
    }
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    for (const player of players) player.play()
    await host.until(({ rematch }) => rematch, 'the end of the match')

    for (let i = 0; i < 3; i++) {
      await sleep(2200)
      const said =
        i % 2 ? friend.ask('TALKING', { roomId }) : host.ask('CHAT_MESSAGE', { roomId, chatText: 'What a match!' })
      expect(await host.errorOrOk(said)).toBe('OK')
    }
    const call = { roomId, toPlayerId: 'P2', voiceKind: 'offer', voicePayload: 'v=0' } as const
    // Pages repeat voice signals even if nobody is there, so these must not keep the table open.
    const calls = setInterval(() => void host.ask('VOICE_SIGNAL', call), 200)
    await expect.poll(() => closings).toEqual(['roomIdle', 'roomIdle'])
    clearInterval(calls)
    const vote = host.ask('REACTION_MESSAGE', { roomId, reactionGlyph: 'RM:yes' })
    expect((await vote).reason).toBe('roomIdle')
    for (const player of players) await player.leave()
  })
})

it('a finished table stays open while the phones of all its players are asleep', async () => {
  await withServer({ settings }, async ({ port }) => {
    const players = await openTable(port, 2)
    const [host] = players
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    for (const player of players) player.play()
    await host.until(({ rematch }) => rematch, 'the end of the match')
    for (const player of players) await player.leave()
    // This is two and a half minutes on the room's clock. During a match, seats are reserved for two minutes.
    await sleep(1500)
    for (const player of players) {
      const reconnectedPlayer = await ScriptedPlayer.connect(port)
      expect(await reconnectedPlayer.errorOrOk(reconnectedPlayer.rebind(player))).toBe('OK')
      await reconnectedPlayer.leave()
    }
  })
})

it('a page that reconnects receives the messages that it has missed', async () => {
  await withServer({}, async ({ port }) => {
    const [host, friend] = await openTable(port, 2)
    const { roomId } = host
    const sendChat = (chatText: string) => host.ask('CHAT_MESSAGE', { roomId, chatText })
    const receivedChats: string[] = []
    const listen = (player: ScriptedPlayer) => {
      player.onFrame = (frame) => receivedChats.push(readChatMessage(frame)?.text ?? '')
    }
    await sendChat('Are you there?')
    await friend.leave()
    await sendChat('Hello?')
    const reconnectedPlayer = await ScriptedPlayer.connect(port)
    listen(reconnectedPlayer)
    await reconnectedPlayer.rebind(friend)
    await sendChat('Good')
    await expect.poll(() => receivedChats.filter(Boolean)).toEqual(['Are you there?', 'Hello?', 'Good'])
    for (const player of [host, reconnectedPlayer]) await player.leave()
  })
})
