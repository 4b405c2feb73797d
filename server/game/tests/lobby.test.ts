import { expect, it, vi } from 'vitest'
import { readReply, SEAT_ELSEWHERE, SEAT_LOST } from '../../../src/engine/wire/serverFrames'
import type { GameServerBackend } from '../../backend/gameServerBackend'
import { freshCode, openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

/** Accepts any access token as an account id. */
const backend: GameServerBackend = { userIdOf: async (token) => token, call: async () => ({ ok: true }) }

it('assigns free seats, and rejects other requests with errors that the pages know', async () => {
  await withServer({}, async ({ port }) => {
    const [host, second, third] = await openTable(port, 3)
    const { roomId } = host
    const visitor = await ScriptedPlayer.connect(port, ' \u0007\u3164\u202e ')
    const join = (fields: Record<string, unknown>) =>
      visitor.errorOrOk(visitor.askRaw({ type: 'JOIN_ROOM', displayName: 'Visitor', roomId, ...fields }))
    const start = (player: ScriptedPlayer) => player.errorOrOk(player.ask('START_MATCH', player.seatFields))

    expect(await join({ roomId: 'NOSUCH' })).toBe('Room not found')
    expect(await join({ playerId: 'P2' })).toBe('Player seat already taken')
    expect(await visitor.errorOrOk(visitor.ask('CREATE_ROOM', { roomId, displayName: 'Visitor' }))).toBe(
      'Room already exists',
    )
    expect(await visitor.errorOrOk(visitor.ask('SET_READY', { roomId, playerId: 'P1', ready: false }))).toBe(
      'Forbidden: player is not seated',
    )
    expect(await second.errorOrOk(second.ask('SET_READY', { roomId, playerId: 'P1', ready: false }))).toBe(
      'Forbidden: player is not seated',
    )
    expect(await second.errorOrOk(second.ask('SELECT_SEAT', { roomId, targetSeatId: 'P1' }))).toBe(
      'Player seat already taken',
    )
    expect(await start(second)).toBe('Only host can start the match.')
    expect(await start(host)).toBe('Four players are required to start.')

    expect(Math.abs((host.table?.serverTimeMs ?? 0) - Date.now())).toBeLessThan(10_000)

    // The host changes seats and stays host. The old seat is free again.
    host.keep(await host.ask('SELECT_SEAT', { roomId, targetSeatId: 'P4' }))
    host.seat = 'P4'
    expect(await host.until((table) => table.hostPlayerId === 'P4')).toMatchObject({
      players: [{ playerId: 'P2' }, { playerId: 'P3' }, { playerId: 'P4', ready: false }],
    })
    await visitor.join(roomId.toLowerCase())
    expect(visitor.seat).toBe('P1')
    expect(await start(host)).toBe('All players must be ready.')
    expect(visitor.table?.players[0].displayName).toBe('Player')

    const latePlayer = await ScriptedPlayer.connect(port)
    const lateJoin = () => latePlayer.errorOrOk(latePlayer.ask('JOIN_ROOM', { roomId, displayName: 'Late' }))
    expect(await lateJoin()).toBe('Room is full: player seat already taken')
    expect(await visitor.errorOrOk(visitor.ask('CREATE_ROOM', { roomId: freshCode(), displayName: 'V' }))).toBe(
      'Connection already bound to another room',
    )
    for (const player of [host, visitor]) await player.ask('SET_READY', { ...player.seatFields, ready: true })
    expect(await start(host)).toBe('OK')
    expect(await start(host)).toBe('Match already started')
    expect(await third.errorOrOk(third.ask('SET_READY', { ...third.seatFields, ready: true }))).toBe(
      'Room is closed: match already started',
    )
    expect(await lateJoin()).toBe('Room is closed: cannot join after match start')
    for (const player of [host, second, third, visitor, latePlayer]) await player.leave()
  })
})

it('closes a room when its players leave, and lets a host who is alone open another one', async () => {
  await withServer({}, async ({ port }) => {
    const host = await ScriptedPlayer.connect(port, 'Host')
    const [cancelled, code] = [freshCode(), freshCode()]
    await host.create(cancelled)
    await host.create(code)
    const guest = await ScriptedPlayer.connect(port, 'Guest')
    expect(await guest.errorOrOk(guest.ask('JOIN_ROOM', { roomId: cancelled, displayName: 'Guest' }))).toBe(
      'Room is closed',
    )
    await guest.join(code)
    expect(await host.errorOrOk(host.ask('LEAVE_ROOM', host.seatFields))).toBe('OK')
    await guest.until((table) => table.hostPlayerId === guest.seat, 'the mark of the host')
    expect(await guest.errorOrOk(guest.ask('LEAVE_ROOM', guest.seatFields))).toBe('OK')
    expect(await host.errorOrOk(host.ask('CREATE_ROOM', { roomId: code, displayName: 'Host' }))).toBe(
      'Room already exists',
    )
    await host.leave()
    await guest.leave()
  })
})

it('makes a ready player host if the host of a full room does not start', async () => {
  await withServer({ settings: { clockScale: 0.01 } }, async ({ port }) => {
    const [host, ...friends] = await openTable(port, 4)
    // A host who is ready is not replaced, because the host may be waiting for a friend on purpose.
    await friends[2].ask('SET_READY', { ...friends[2].seatFields, ready: false })
    await new Promise((resolve) => setTimeout(resolve, 1500))
    expect(friends[1].table?.hostPlayerId).toBe('P1')
    // Neither the host nor the next player reacts.
    for (const player of [host, friends[0]]) await player.ask('SET_READY', { ...player.seatFields, ready: false })
    await friends[1].until((table) => table.hostPlayerId === 'P3', 'the mark of the host')
    expect(await friends[1].errorOrOk(friends[1].ask('START_MATCH_WITH_BOTS', friends[1].seatFields))).toBe('OK')
    for (const player of [host, ...friends]) await player.leave()
  })
})

it('gives the seat of a player who was not ready and whose page has gone to the next player, and starts without it', async () => {
  await withServer({ settings: { clockScale: 0.05 } }, async ({ port }) => {
    const [host, inMessenger] = await openTable(port, 2)
    await inMessenger.ask('SET_READY', { ...inMessenger.seatFields, ready: false })
    const [inBrowser, third, fourth, late] = await Promise.all(
      ['Guest P2', 'Third', 'Fourth', 'Late'].map((name) => ScriptedPlayer.connect(port, name)),
    )
    await inBrowser.join(host.roomId)
    await third.join(host.roomId)
    const lateJoin = () => late.errorOrOk(late.ask('JOIN_ROOM', { roomId: host.roomId, displayName: 'Late' }))
    expect(await lateJoin()).toBe('Room is full: player seat already taken')
    await inMessenger.leave()
    await host.until(({ players }) => players[1].isReplaceable, 'the free seat')
    // The player returns to the seat while nobody has taken it.
    const returned = await ScriptedPlayer.connect(port)
    await returned.rebind(inMessenger)
    expect(returned.seat).toBe('P2')
    await returned.leave()
    for (const player of [inBrowser, third]) await player.ask('SET_READY', { ...player.seatFields, ready: true })
    await host.until(({ players }) => players[1].isReplaceable, 'the free seat')
    await fourth.join(host.roomId)
    expect(fourth.seat).toBe('P2')
    const page = await ScriptedPlayer.connect(port)
    await expect(page.rebind(returned)).rejects.toThrow('Reconnect token expired')

    await fourth.leave()
    await host.until(({ players }) => players[1].isReplaceable, 'the free seat')
    expect(await host.errorOrOk(host.ask('START_MATCH', host.seatFields))).toBe('OK')
    expect((await host.until(({ phase }) => phase !== 'LOBBY')).players[1].botTookOver).toBe(true)
    await page.rebind(fourth)
    await page.until(({ players }) => !players[1].botTookOver, 'the seat to be given back')
    for (const player of [host, inBrowser, third, late, page]) await player.leave()
  })
})

it('a join that outlives its connection does not take the seat from the new connection', async () => {
  const pendingChecks: (() => void)[] = []
  const backend: GameServerBackend = {
    userIdOf: (token) => new Promise((resolve) => pendingChecks.push(() => resolve(token))),
    call: async () => ({ ok: true }),
  }
  await withServer({ backend }, async ({ port }) => {
    const [host] = await openTable(port, 1)
    const [lost, page] = await Promise.all([ScriptedPlayer.connect(port), ScriptedPlayer.connect(port)])
    const lostJoin = lost.join(host.roomId, 'user-2').catch(() => {})
    await vi.waitFor(() => expect(pendingChecks).toHaveLength(1))
    await lost.leave()
    await lostJoin
    const join = page.join(host.roomId, 'user-2')
    await vi.waitFor(() => expect(pendingChecks).toHaveLength(2))
    pendingChecks[1]()
    await join
    pendingChecks[0]()
    expect(await page.errorOrOk(page.ask('SET_READY', { ...page.seatFields, ready: true }))).toBe('OK')
    expect(page.table?.players).toHaveLength(2)

    // The same holds for a join to another table, also if somebody has just come from there.
    const [friend, mover] = await openTable(port, 2)
    const moved = await moveTo(mover, host.roomId, port)
    for (const ownSeat of [{ roomId: page.roomId, reconnectToken: page.token }, undefined]) {
      const lostMove = await ScriptedPlayer.connect(port)
      const request = { roomId: friend.roomId, displayName: page.name, accessToken: 'user-2', ownSeat }
      const lostReply = lostMove.ask('JOIN_ROOM', request)
      await vi.waitFor(() => expect(pendingChecks).toHaveLength(ownSeat ? 3 : 4))
      await lostMove.leave()
      await lostReply
      pendingChecks.at(-1)?.()
      expect(await page.errorOrOk(page.ask('SET_READY', { ...page.seatFields, ready: false }))).toBe('OK')
    }
    for (const player of [host, page, friend, moved]) await player.leave()
  })
})

it.each(['ann', undefined])(
  'a table that is created while the network changes is there for the new connection (account %s)',
  async (accessToken) => {
    let finishOpening: (() => void) | undefined
    const slowBackend: GameServerBackend = {
      userIdOf: async (token) => token,
      async call(name) {
        if (name === 'server_room_open_v1') await new Promise<void>((resolve) => (finishOpening = resolve))
        return { ok: true }
      },
    }
    await withServer({ backend: slowBackend }, async ({ port }) => {
      const [lost, page] = await Promise.all([1, 2].map(() => ScriptedPlayer.connect(port)))
      const request = { roomId: freshCode(), displayName: 'Ann', guestId: 'ann', page: 'tab', accessToken }
      // The server has not detected yet that the first connection is dead.
      const lostReply = lost.ask('CREATE_ROOM', request)
      await vi.waitFor(() => expect(finishOpening).toBeDefined())
      const reply = page.ask('CREATE_ROOM', request)
      await new Promise((resolve) => setTimeout(resolve, 50))
      finishOpening?.()
      await lostReply
      page.keep(await reply)
      expect(page.roomId).toBe(request.roomId)
      expect(await page.errorOrOk(page.ask('SET_READY', { ...page.seatFields, ready: true }))).toBe('OK')
      for (const player of [lost, page]) await player.leave()
    })
  },
)

it('a player who joins while the network changes keeps the seat on the new connection', async () => {
  const userIdOf = vi.fn(backend.userIdOf)
  await withServer({ backend: { ...backend, userIdOf } }, async ({ port }) => {
    const [host] = await openTable(port, 1)
    const lost = await ScriptedPlayer.connect(port)
    const page = await ScriptedPlayer.connect(port)
    const request = { roomId: host.roomId, displayName: 'Ann', accessToken: 'ann', guestId: 'ann', page: 'tab' }
    let confirm = () => {}
    const confirmation = new Promise<string>((resolve) => {
      confirm = () => resolve('ann')
    })
    userIdOf.mockReturnValueOnce(confirmation)
    // The server has not detected yet that the first connection is dead.
    const lostReply = lost.ask('JOIN_ROOM', request)
    await vi.waitFor(() => expect(userIdOf).toHaveBeenCalled())
    page.keep(await page.ask('JOIN_ROOM', request))
    confirm()
    await lostReply
    expect(await page.errorOrOk(page.ask('SET_READY', { ...page.seatFields, ready: true }))).toBe('OK')
    for (const player of [host, lost, page]) await player.leave()
  })
})

it('the previous token stays valid until the new one has been used', async () => {
  await withServer({}, async ({ port }) => {
    const [host, player] = await openTable(port, 2)
    const rebindWith = async (reconnectToken: string, playerId = player.seat) => {
      const page = await ScriptedPlayer.connect(port)
      const reply = await page.ask('JOIN_ROOM', { roomId: player.roomId, playerId, displayName: 'G', reconnectToken })
      await page.leave()
      return reply.reconnectToken ?? reply.error ?? ''
    }
    const firstToken = player.token
    const unansweredReply = await rebindWith(firstToken)
    const second = await rebindWith(firstToken)
    expect([unansweredReply, second]).not.toContain(firstToken)
    const third = await rebindWith(second)
    expect(await rebindWith(firstToken)).toBe('Reconnect token does not match')
    expect(await rebindWith('made-up', 'P4')).toBe('Reconnect token unknown')
    expect(await rebindWith(third, host.seat)).toBe('Reconnect token does not match')
    await host.leave()
    await player.leave()
  })
})

it('the seat stays on the page that used it last, until the player asks for it on another one', async () => {
  await withServer({}, async ({ port }) => {
    const [guest] = await openTable(port, 1)
    const connect = () => ScriptedPlayer.connect(port)
    const [phone, phoneAgain, laptop, lateReturn] = await Promise.all([connect(), connect(), connect(), connect()])
    await phone.rebind(guest, { page: 'phone' })
    // The server has not detected yet that the first connection is dead.
    await phoneAgain.rebind(phone, { page: 'phone', returns: true })
    await laptop.rebind(phoneAgain, { page: 'laptop' })
    await laptop.ask('SELECT_SEAT', { roomId: laptop.roomId, targetSeatId: 'P3' })

    await expect(lateReturn.rebind(phoneAgain, { page: 'phone', returns: true })).rejects.toThrow(SEAT_ELSEWHERE)
    const { players } = await laptop.until((table) => table.players[0].playerId !== 'P1')
    expect(players).toMatchObject([{ playerId: 'P3', connected: true }])
    await lateReturn.rebind(phoneAgain, { page: 'phone' })
    await lateReturn.leave()
    await laptop.leave()
    const lastPlayer = await connect()
    await lastPlayer.rebind(lateReturn, { page: 'laptop', returns: true })
    for (const page of [guest, phone, phoneAgain, lastPlayer]) await page.leave()
  })
})

it('a player who joins another table in another tab leaves this one, unless another device uses the seat now', async () => {
  await withServer({}, async ({ port }) => {
    const [host, firstTab] = await openTable(port, 2)
    const { seatFields, token: reconnectToken } = firstTab
    const [secondTab, laptop] = await Promise.all([ScriptedPlayer.connect(port), ScriptedPlayer.connect(port)])
    await laptop.rebind(firstTab, { guestId: 'laptop' })
    await secondTab.ask('LEAVE_ROOM', { ...seatFields, reconnectToken, guestId: 'phone', page: 'phone' })
    expect(await laptop.errorOrOk(laptop.ask('SET_READY', { ...seatFields, ready: true }))).toBe('OK')

    const replies: unknown[] = []
    firstTab.onFrame = (frame) => replies.push(readReply(frame))
    await firstTab.rebind(firstTab, { guestId: 'phone' })
    // The second tab may have read the token before the first one got a new one.
    await secondTab.ask('LEAVE_ROOM', { ...seatFields, reconnectToken, guestId: 'phone' })
    await host.until(({ players }) => players.length === 1, 'the free seat')
    await vi.waitFor(() =>
      expect(replies).toContainEqual(expect.objectContaining({ requestId: SEAT_LOST, reason: 'joinedElsewhere' })),
    )
    for (const player of [host, firstTab, secondTab, laptop]) await player.leave()
  })
})

it('a late request to leave does not free the seat of a player who has returned to the table', async () => {
  await withServer({}, async ({ port }) => {
    const [host, ann] = await openTable(port, 2)
    await ann.rebind(ann, { page: 'tab', guestId: 'ann' })
    const { seatFields, token: reconnectToken } = ann
    const [nextPage, joinedAgain, late] = await Promise.all([1, 2, 3].map(() => ScriptedPlayer.connect(port)))
    const leaveLate = (proof: { page?: string; guestId?: string }) =>
      late.errorOrOk(late.ask('LEAVE_ROOM', { ...seatFields, reconnectToken, ...proof }))

    await nextPage.rebind(ann, { page: 'tab', guestId: 'ann' })
    await leaveLate({ page: 'tab' })
    expect(await nextPage.errorOrOk(nextPage.ask('SET_READY', { ...seatFields, ready: true }))).toBe('OK')
    await joinedAgain.ask('JOIN_ROOM', { roomId: host.roomId, displayName: 'Ann', guestId: 'ann', page: 'tab' })
    for (const proof of [{ page: 'tab' }, { guestId: 'ann' }]) await leaveLate(proof)
    expect(await joinedAgain.errorOrOk(joinedAgain.ask('SET_READY', { ...seatFields, ready: true }))).toBe('OK')
    for (const player of [host, ann, nextPage, joinedAgain, late]) await player.leave()
  })
})

it.each([
  ['at once', false],
  ['after the page has left its table', true],
])(
  'an account that has moved from the phone to the laptop leaves the table when it joins another one on the phone, if the backend confirms it %s',
  async (_, isLate) => {
    let confirm = () => {}
    const userIdOf = vi.fn(backend.userIdOf)
    await withServer({ backend: { ...backend, userIdOf } }, async ({ port }) => {
      const [[friend], [ben]] = await Promise.all([openTable(port, 1), openTable(port, 1)])
      const [phone, laptop] = await Promise.all([1, 2].map(() => ScriptedPlayer.connect(port, 'Ann')))
      Object.assign(phone, { guestId: 'phone' })
      Object.assign(laptop, { guestId: 'laptop' })
      await phone.join(friend.roomId, 'ann')
      await laptop.join(friend.roomId, 'ann')
      const { seatFields, token: reconnectToken, guestId } = phone
      await phone.leave()

      const phoneLater = await ScriptedPlayer.connect(port, 'Ann')
      const ownSeat = { roomId: friend.roomId, reconnectToken }
      const request = { roomId: ben.roomId, displayName: 'Ann', accessToken: 'ann', guestId, ownSeat }
      if (isLate) {
        const confirmation = new Promise<string>((resolve) => {
          confirm = () => resolve('ann')
        })
        userIdOf.mockRejectedValueOnce(new Error('down')).mockReturnValueOnce(confirmation)
      }
      phoneLater.keep(await phoneLater.ask('JOIN_ROOM', request))
      await phoneLater.ask('LEAVE_ROOM', { ...seatFields, reconnectToken, guestId, joinedRoomId: ben.roomId })
      confirm()
      await friend.until(({ players }) => players.length === 1, 'the free seat')
      expect(await phoneLater.errorOrOk(phoneLater.ask('SET_READY', { ...phoneLater.seatFields, ready: true }))).toBe(
        'OK',
      )
      for (const player of [friend, ben, laptop, phoneLater]) await player.leave()
    })
  },
)

it('a laptop whose access token has expired does not forget the seat that its player uses on the phone', async () => {
  const userIdOf = async (token: string) => (token === 'expired' ? undefined : token)
  await withServer({ backend: { ...backend, userIdOf } }, async ({ port }) => {
    const [friend] = await openTable(port, 1)
    const [laptop, phone, laptopLater] = await Promise.all([1, 2, 3].map(() => ScriptedPlayer.connect(port, 'Ann')))
    await laptop.join(friend.roomId, 'ann')
    await phone.join(friend.roomId, 'ann')
    const request = { roomId: friend.roomId, reconnectToken: laptop.token, accessToken: 'expired' }
    for (const reply of [
      laptopLater.ask('JOIN_ROOM', { ...request, displayName: 'Ann' }),
      laptopLater.ask('GET_PUBLIC_STATE', request),
    ])
      expect(await reply).toMatchObject({ reason: 'badAccessToken' })
    for (const player of [friend, laptop, phone, laptopLater]) await player.leave()
  })
})

it('a page may join by itself although a bot finishes an old match of its player', async () => {
  await withServer({ backend, settings: { clockScale: 0.01 } }, async ({ port }) => {
    const [host, ann] = await openTable(port, 2, ['host', 'ann'])
    const [friend] = await openTable(port, 1)
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    const page = await ScriptedPlayer.connect(port)
    const request = { roomId: friend.roomId, displayName: 'Ann', accessToken: 'ann', returns: true }
    expect(await page.errorOrOk(page.ask('JOIN_ROOM', request))).toMatch('the player has joined another table')
    await ann.leave()
    await host.until(({ players }) => players[1].botTookOver, 'the bot')
    expect(await page.errorOrOk(page.ask('JOIN_ROOM', request))).toBe('OK')
    for (const player of [host, friend, page]) await player.leave()
  })
})

it('an account that joins another table on another device leaves only its other waiting rooms', async () => {
  await withServer({ backend }, async ({ port }) => {
    const [friend, laptop, guest] = await openTable(port, 3, ['friend', 'ann'])
    const [host, player] = await openTable(port, 2, ['host', 'ann'])
    // The account has joined the second table, so it has left the first one.
    await friend.until(({ players }) => players.length === 2, 'the free seat')
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await player.ask('ENTER_LIVE_TABLE', player.seatFields)

    const [phone, laptopAgain, stranger] = await Promise.all([1, 2, 3].map(() => ScriptedPlayer.connect(port)))
    await phone.create(freshCode(), 'ann')
    expect(await player.errorOrOk(player.ask('GET_PRIVATE_STATE', player.seatFields)), 'the running match').toBe('OK')
    await expect(laptopAgain.rebind(laptop, { accessToken: 'ann', returns: true })).rejects.toThrow(
      'the player has joined another table',
    )
    expect(await phone.errorOrOk(phone.ask('SET_READY', { ...phone.seatFields, ready: true }))).toBe('OK')

    // Guest ids are no proof, because other players could know them.
    await guest.rebind(guest, { guestId: 'device' })
    stranger.guestId = 'device'
    await stranger.create(freshCode())
    expect(await guest.errorOrOk(guest.ask('SET_READY', { ...guest.seatFields, ready: true }))).toBe('OK')

    // The guest signs in.
    await guest.rebind(guest, { accessToken: 'ann', returns: true })
    await vi.waitFor(async () =>
      expect(await phone.errorOrOk(phone.ask('SET_READY', { ...phone.seatFields, ready: true }))).not.toBe('OK'),
    )
    for (const page of [friend, laptop, guest, host, player, phone, laptopAgain, stranger]) await page.leave()
  })
})

it('a forgotten page learns that its player has gone to another table, and takes no seat by itself', async () => {
  await withServer({ backend, settings: { clockScale: 0.05 } }, async ({ port }) => {
    const people = await openTable(port, 4, ['host', 'ann'])
    const [host, laptop] = people
    await laptop.ask('SET_READY', { ...laptop.seatFields, ready: false })
    await laptop.leave()
    await host.until(({ players }) => players[1].isReplaceable, 'the free seat')
    const [late, phone, laptopAgain] = await Promise.all([1, 2, 3].map(() => ScriptedPlayer.connect(port)))
    await late.join(host.roomId)
    await phone.create(freshCode(), 'ann')
    await phone.rebind(phone, { page: 'phone' })

    const player = { displayName: 'Ann', accessToken: 'ann', page: 'laptop', returns: true }
    const joinByItself = (roomId: string) => laptopAgain.errorOrOk(laptopAgain.ask('JOIN_ROOM', { ...player, roomId }))
    const movedText = 'Reconnect token unknown: the player has joined another table'
    await expect(laptopAgain.rebind(laptop, player)).rejects.toThrow(movedText)
    await late.ask('LEAVE_ROOM', late.seatFields)
    expect(await joinByItself(host.roomId)).toBe(movedText)
    expect(await joinByItself(phone.roomId)).toBe(SEAT_ELSEWHERE)
    expect(await laptopAgain.errorOrOk(laptopAgain.ask('CREATE_ROOM', { ...player, roomId: freshCode() }))).toBe(
      movedText,
    )
    expect(await phone.errorOrOk(phone.ask('SET_READY', { ...phone.seatFields, ready: true }))).toBe('OK')

    await phone.ask('LEAVE_ROOM', phone.seatFields)
    expect(await joinByItself(host.roomId)).toBe('OK')
    for (const page of [...people, late, phone, laptopAgain]) await page.leave()
  })
})

/** Joins a table over another connection, like the page that opens next. The server may return the player to the own one. */
async function moveTo(player: ScriptedPlayer, target: string, port: number): Promise<ScriptedPlayer> {
  const { roomId, token: reconnectToken, name: displayName, guestId } = player
  const page = await ScriptedPlayer.connect(port, displayName)
  page.guestId = guestId
  page.keep(await page.ask('JOIN_ROOM', { roomId: target, displayName, guestId, ownSeat: { roomId, reconnectToken } }))
  await player.leave()
  return page
}

/** Frees the seat that the player had before, as the player's page does. */
const leaveFor = (page: ScriptedPlayer, { seatFields, token: reconnectToken, guestId }: ScriptedPlayer) =>
  page.ask('LEAVE_ROOM', { ...seatFields, reconnectToken, guestId, joinedRoomId: page.roomId })

it.each([
  ['at the same time', [1, 1], false],
  ['one after the other', [1, 1], true],
  ['at the same time, and one of them has company', [2, 1], false],
  ['one after the other, and one of them has company', [2, 1], true],
  ['one after the other, and the other one has company', [1, 2], true],
  ['one after the other, and both have company', [2, 2], true],
])('two friends who join each other’s tables %s meet at one table', async (_, playerCounts, isInTurn) => {
  await withServer({}, async ({ port }) => {
    const tables = await Promise.all(playerCounts.map((count) => openTable(port, count)))
    const [[ann], [ben]] = tables
    for (const host of [ann, ben]) {
      host.guestId = host.roomId
      await host.rebind(host, { guestId: host.guestId })
    }
    const codes = [ann.roomId, ben.roomId]
    const annMoves = moveTo(ann, codes[1], port)
    if (isInTurn) await leaveFor(await annMoves, ann)
    let benLater = await moveTo(ben, codes[0], port)
    const annLater = await annMoves
    expect(benLater.roomId).toBe(annLater.roomId)

    // The same request again, because its reply was lost, has the same result. The next attempt succeeds.
    if (isInTurn) {
      benLater = await moveTo(ben, codes[0], port)
      expect(benLater.roomId).toBe(codes[1])
      const lastAttempt = moveTo(benLater, codes[0], port)
      if (playerCounts[0] === 1) await expect(lastAttempt).rejects.toThrow('Room is closed')
      else expect((await lastAttempt).roomId).toBe(codes[0])
    }
    for (const page of [...tables.flat(), annLater, benLater]) page.socket.terminate()
  })
})

it('a request leads to the requested table, also if its players have asked for other tables or others have come to the own one', async () => {
  await withServer({}, async ({ port }) => {
    const [[ann], [ben], [cleo], [dan]] = await Promise.all([1, 1, 1, 1].map((count) => openTable(port, count)))
    // Ann asks to join Ben in another tab, and cancels.
    const otherTab = await moveTo(ann, ben.roomId, port)
    await otherTab.ask('LEAVE_ROOM', otherTab.seatFields)
    const cleoLater = await moveTo(cleo, ann.roomId, port)
    expect(cleoLater.roomId).toBe(ann.roomId)
    // Dan comes to Ben's table, which does not keep Ben there.
    const danLater = await moveTo(dan, ben.roomId, port)
    const benLater = await moveTo(ben, ann.roomId, port)
    expect([danLater.roomId, benLater.roomId]).toEqual([ben.roomId, ann.roomId])
    for (const player of [ann, otherTab, cleoLater, danLater, benLater]) await player.leave()
  })
})

it('nobody can lead the friends of another player to another table by using the same name', async () => {
  await withServer({}, async ({ port }) => {
    const [[ann], [friend], [trap]] = await Promise.all([1, 1, 1].map((count) => openTable(port, count)))
    const impostor = await ScriptedPlayer.connect(port, ann.name)
    const { roomId, reconnectToken = '' } = await impostor.join(ann.roomId)
    const moved = await moveTo(impostor, trap.roomId, port)
    await moved.ask('LEAVE_ROOM', { roomId: ann.roomId, playerId: 'P2', reconnectToken })
    await ann.until(({ players }) => players.length === 1, 'the free seat')
    const friendLater = await moveTo(friend, ann.roomId, port)
    expect(friendLater.roomId).toBe(roomId)
    for (const player of [ann, trap, moved, friendLater]) await player.leave()
  })
})

it('forwards chat, reactions and voice signals to the players who may receive them', async () => {
  await withServer({}, async ({ port }) => {
    const [host, second, third] = await openTable(port, 3)
    const { roomId } = host
    const receivedSignals: Record<string, unknown[]> = { P1: [], P2: [], P3: [] }
    for (const player of [host, second, third]) {
      player.onFrame = (frame) => {
        const { type, ...fields }: Record<string, unknown> = Object.assign({}, frame)
        if (String(type).startsWith('ROOM_') && type !== 'ROOM_STATE') receivedSignals[player.seat].push([type, fields])
      }
    }
    const signal = { roomId, toPlayerId: 'P3', voiceKind: 'offer', voicePayload: 'v=0' } as const
    const outcomes = [
      await second.errorOrOk(second.ask('CHAT_MESSAGE', { roomId, chatText: ' \u202ehel\u200blo  ' })),
      await second.errorOrOk(second.ask('CHAT_MESSAGE', { roomId, chatText: 'a\tb' })),
      await second.errorOrOk(second.ask('REACTION_MESSAGE', { roomId, reactionGlyph: 'RC:ABCDEF' })),
      await second.errorOrOk(second.ask('REACTION_MESSAGE', { roomId, reactionGlyph: '🐸' })),
      await host.errorOrOk(host.ask('REACTION_MESSAGE', { roomId, reactionGlyph: 'RC:ABCDEF' })),
      await host.errorOrOk(host.ask('REACTION_MESSAGE', { roomId, reactionGlyph: 'RM:yes' })),
      await host.errorOrOk(host.ask('VOICE_SIGNAL', signal)),
      await second.errorOrOk(second.ask('VOICE_DISABLE_BY_HOST', { roomId })),
      await host.errorOrOk(host.ask('VOICE_DISABLE_BY_HOST', { roomId })),
      await host.errorOrOk(host.ask('VOICE_SIGNAL', signal)),
    ]
    expect(outcomes).toEqual([
      'OK',
      'Invalid request',
      'Forbidden: host only',
      'Invalid request',
      'Action not allowed',
      'OK',
      'OK',
      'Forbidden: host only',
      'OK',
      'Action not allowed',
    ])
    await third.ask('GET_PUBLIC_STATE', { roomId })
    const chat = ['ROOM_CHAT_MESSAGE', { chatId: 1, fromPlayerId: 'P2', text: 'hello', sentAt: expect.any(String) }]
    const vote = { reactionId: 1, fromPlayerId: 'P1', glyph: 'RM:yes', sentAt: expect.any(String) }
    const voice = { fromPlayerId: 'P1', toPlayerId: 'P3', voiceKind: 'offer', voicePayload: 'v=0' }
    const silence = ['ROOM_VOICE_DISABLED_BY_HOST', { byPlayerId: 'P1', sentAt: expect.any(String) }]
    expect(receivedSignals.P2).toEqual([chat, ['ROOM_REACTION_MESSAGE', vote], silence])
    expect(receivedSignals.P3).toEqual([
      chat,
      ['ROOM_REACTION_MESSAGE', vote],
      ['ROOM_VOICE_SIGNAL', { ...voice, sentAt: expect.any(String) }],
      silence,
    ])
    for (const player of [host, second, third]) await player.leave()
  })
})

it('a guest who signs in in the waiting room keeps the seat as a member, and has only one', async () => {
  await withServer({ backend }, async ({ port }) => {
    const [host, guest, other] = await openTable(port, 3, ['user-1'])
    const accounts = () => host.table?.players.map(({ authUserId }) => authUserId)
    const [page, second] = await Promise.all([ScriptedPlayer.connect(port), ScriptedPlayer.connect(port)])
    await page.rebind(guest, { accessToken: 'user-2', displayName: 'Dana' })
    await host.until(() => accounts()?.[1] === 'user-2', 'the account')
    expect(host.table?.players[1].displayName).toBe('Dana')
    await second.rebind(other, { accessToken: 'user-2' })
    await second.ask('SET_READY', { ...second.seatFields, ready: true })
    await host.until(({ players }) => players[2].ready)
    expect(accounts()).toEqual(['user-1', 'user-2', undefined])
    // Only players with a seat see the accounts of the others.
    const stranger = await ScriptedPlayer.connect(port)
    const { publicSnapshot } = await stranger.ask('GET_PUBLIC_STATE', { roomId: host.roomId })
    expect(publicSnapshot?.players).toHaveLength(3)
    expect(JSON.stringify(publicSnapshot)).not.toContain('user-')
    for (const player of [host, guest, other, page, second, stranger]) await player.leave()
  })
})

it('recognises a guest whose page has lost the reply, also under another name', async () => {
  await withServer({}, async ({ port }) => {
    const [host] = await openTable(port, 1)
    const ask = async (type: 'JOIN_ROOM' | 'CREATE_ROOM', roomId: string, guestId: string, displayName: string) => {
      const page = await ScriptedPlayer.connect(port)
      const { playerId, error } = await page.ask(type, { roomId, displayName, guestId })
      await page.leave()
      return playerId ?? error
    }
    expect(await ask('JOIN_ROOM', host.roomId, 'ann', 'Ann')).toBe('P2')
    expect(await ask('JOIN_ROOM', host.roomId, 'bob', 'Ann')).toBe('P3')
    expect(await ask('JOIN_ROOM', host.roomId, 'ann', 'Anna')).toBe('P2')
    const { players } = await host.until((table) => table.players[1]?.displayName === 'Anna')
    expect(players.map(({ displayName }) => displayName)).toEqual([host.name, 'Anna', 'Ann'])

    const code = freshCode()
    expect(await ask('CREATE_ROOM', code, 'ann', 'Ann')).toBe('P1')
    expect(await ask('CREATE_ROOM', code, 'bob', 'Bob')).toBe('Room already exists')
    expect(await ask('CREATE_ROOM', code, 'ann', 'Ann')).toBe('P1')
    await host.leave()
  })
})
