import { expect, it } from 'vitest'
import { freshCode, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

const closeOf = (player: ScriptedPlayer) => expect.poll(() => player.closeCode, { timeout: 5000 })

it('slows down those who ask too much, and closes the door on those who go on', async () => {
  await withServer({}, async ({ port }) => {
    const hasty = await ScriptedPlayer.connect(port, 'Hasty')
    await hasty.create(freshCode())
    const ask = () => hasty.outcome(hasty.ask('SET_READY', { ...hasty.at, ready: true }))
    const answers = await Promise.all(Array.from({ length: 40 }, ask))
    expect(answers.slice(0, 30)).toEqual(Array(30).fill('OK'))
    expect(answers.at(-1)).toBe('rate_limited: rate limit exceeded')
    void Promise.all(Array.from({ length: 200 }, ask))
    await closeOf(hasty).toBe(1008)

    const talker = await ScriptedPlayer.connect(port, 'Talker')
    await talker.create(freshCode())
    const { roomId } = talker
    const chats = Array.from({ length: 12 }, (_, i) => talker.ask('CHAT_MESSAGE', { roomId, chatText: `${i}` }))
    const refused = (await Promise.all(chats)).filter((reply) => reply.type === 'ERROR')
    expect(refused).toHaveLength(2)
    await talker.leave()
  })
})

it('closes with the code that says why', async () => {
  await withServer({}, async ({ port }) => {
    const send = async (data: string | Buffer, times = 1) => {
      const player = await ScriptedPlayer.connect(port)
      for (let i = 0; i < times; i++) player.socket.send(data)
      return player
    }
    await closeOf(await send(Buffer.from('{}'))).toBe(1003)
    await closeOf(await send('x'.repeat(65 * 1024))).toBe(1009)
    await closeOf(await send('{"type":"PING"}', 21)).toBe(1008)
    const long = await ScriptedPlayer.connect(port)
    expect(await long.outcome(long.askRaw({ type: 'CHAT_MESSAGE', chatText: 'x'.repeat(5000) }))).toBe(
      'Frame too large',
    )
    expect(await long.outcome(long.askRaw({ type: 'constructor' }))).toBe('Unknown request')
    await long.leave()
  })
})

it('admits pages of known sites only, and no more connections than it can serve', async () => {
  const settings = { origins: ['https://play.example'], maxConnectionsPerAddress: 3 }
  await withServer({ settings }, async ({ port }) => {
    const open = (origin?: string) => ScriptedPlayer.connect(port, 'Page', { origin })
    const pages = [await open('https://play.example'), await open('http://localhost:3999')]
    await expect(open('https://elsewhere.example')).rejects.toThrow('403')
    pages.push(await open())
    await expect(open()).rejects.toThrow('503')
    for (const page of pages) await page.leave()
    await expect.poll(async () => (await open()).leave().then(() => 'in', String), { timeout: 5000 }).toBe('in')
  })
})
