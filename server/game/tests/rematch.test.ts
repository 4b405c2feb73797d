import { expect, it } from 'vitest'
import type { RoomPublicSnapshot } from '../../../src/engine/wire/roomSnapshots'
import type { GameServerBackend } from '../../backend/gameServerBackend'
import { freshCode, NO_LIMITS, openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

/** Accepts any access token as an account id, and knows no prepared rooms. */
const backend: GameServerBackend = {
  userIdOf: async (token) => token,
  call: async (name) => ({ ok: name !== 'server_room_claim_v1' }),
}

it('after the vote the host can start without players who have left, or whose phones are asleep', async () => {
  // A client behind the same IP address has used up the limit for wrong room codes. The players must still find their
  // next room.
  const rates = { ...NO_LIMITS, failedJoins: { perSecond: 0.001, burst: 0 } }
  await withServer({ settings: { clockScale: 0.05, matchScale: 0.04, rates }, backend }, async ({ port }) => {
    const players = await openTable(port, 4)
    const [host, second, asleep, left] = players
    await host.ask('START_MATCH', host.seatFields)
    for (const player of players) player.play()
    await host.until(({ rematch }) => rematch, 'the end of the match')
    await asleep.leave()
    await left.ask('LEAVE_ROOM', left.seatFields)
    for (const player of [host, second]) {
      await player.ask('REACTION_MESSAGE', { roomId: host.roomId, reactionGlyph: 'RM:yes' })
    }
    const votes = { P1: 'confirmed', P2: 'confirmed', P3: 'idle', P4: 'left' }
    const { rematch: vote } = await host.until(({ rematch }) => rematch?.votes.P2 === 'confirmed')
    expect(vote).toEqual({ votes, endsAtMs: expect.any(Number) })
    const freeSeatsTable = await host.until(({ rematch }) => rematch?.freeSeats, 'the end of the vote')
    expect(freeSeatsTable.rematch).toEqual({
      votes: { P1: 'confirmed', P2: 'confirmed', P3: 'idle', P4: 'confirmed' },
      endsAtMs: vote?.endsAtMs,
      freeSeats: ['P4'],
    })
    // A friend who joins first gets the free seat, not the seat of a player who is expected.
    const code = freshCode()
    await host.ask('REACTION_MESSAGE', { roomId: host.roomId, reactionGlyph: `RC:${code}` })
    const friend = await ScriptedPlayer.connect(port, 'Friend')
    await friend.join(code)
    expect(friend.seat).toBe('P4')
    for (const player of [host, second, left, friend]) await player.leave()
  })
})

it('players can start a rematch without a host who does not vote', async () => {
  await withServer({ settings: { clockScale: 0.05, matchScale: 0.04 }, backend }, async ({ port }) => {
    const [host, second, third] = await openTable(port, 3)
    const { roomId } = host
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    for (const player of [host, second, third]) player.play()
    await host.until(({ rematch }) => rematch, 'the end of the match')
    await third.ask('REACTION_MESSAGE', { roomId, reactionGlyph: 'RM:yes' })
    expect((await third.until(({ rematch }) => rematch?.votes.P3 === 'confirmed')).hostPlayerId).toBe('P1')
    await third.until(({ hostPlayerId }) => hostPlayerId === 'P3', 'the end of the vote')
    const code = freshCode()
    await third.ask('REACTION_MESSAGE', { roomId, reactionGlyph: `RC:${code}` })
    await third.leave()
    // The seats of the others are reserved for a late vote.
    const latePlayer = await ScriptedPlayer.connect(port, second.name)
    await latePlayer.join(code)
    expect(latePlayer.seat).toBe('P2')
    for (const player of [host, second, latePlayer]) await player.leave()
  })
})

it('the vote ends early when all connected players have agreed, and players who left do not count as ready', async () => {
  await withServer({ settings: { matchScale: 0.0005 }, backend }, async ({ port }) => {
    const [host, second, left] = await openTable(port, 3)
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await left.ask('LEAVE_ROOM', left.seatFields)
    const end = await host.until(({ rematch }) => rematch, 'the end of the match')
    expect(end.rematch?.votes).toEqual({ P1: 'idle', P2: 'idle', P3: 'left', P4: 'confirmed' })
    const yes = { roomId: host.roomId, reactionGlyph: 'RM:yes' }
    await host.ask('REACTION_MESSAGE', yes)
    expect((await host.until(({ rematch }) => rematch?.votes.P1 === 'confirmed')).rematch).not.toHaveProperty(
      'freeSeats',
    )
    await second.ask('REACTION_MESSAGE', yes)
    expect((await host.until(({ rematch }) => rematch?.freeSeats, 'the free seat')).rematch?.freeSeats).toEqual(['P3'])
    for (const player of [host, second, left]) await player.leave()
  })
})

it('starts the rematch automatically with the same bots, once all who have agreed are there', async () => {
  await withServer({ settings: { matchScale: 0.0005 }, backend }, async ({ port }) => {
    const [host, second, silent] = await openTable(port, 3, [undefined, 'user-2'])
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    const { players } = await host.until(({ rematch }) => rematch, 'the end of the match')
    const code = freshCode()
    await second.ask('REACTION_MESSAGE', { roomId: host.roomId, reactionGlyph: 'RM:yes' })
    for (const reactionGlyph of ['RM:yes', `RC:${code}`]) {
      await host.ask('REACTION_MESSAGE', { roomId: host.roomId, reactionGlyph })
    }
    const returningPlayers = await Promise.all([host, second].map(({ name }) => ScriptedPlayer.connect(port, name)))
    await returningPlayers[0].join(code)
    const lobby = await returningPlayers[0].until(({ roomId }) => roomId === code)
    expect(lobby).toMatchObject({ phase: 'LOBBY', awaits: [second.name], players: [{ ready: true }, { isBot: true }] })
    expect(silent.table?.rematch).not.toHaveProperty('hasBegun')
    await returningPlayers[1].join(code, 'user-2')
    const next = await returningPlayers[0].until(({ phase }) => phase !== 'LOBBY', 'the next match')
    expect(next.players.map(({ isBot }) => isBot)).toEqual([false, false, true, true])
    expect(next.players[3].displayName).toBe(players[3].displayName)
    await silent.until(({ rematch }) => rematch?.hasBegun, 'the word that the others play')
    for (const player of [...returningPlayers, host, second, silent]) await player.leave()
  })
})

it('waits in the next room for a player who agrees while the others are still moving there', async () => {
  await withServer({ settings: { matchScale: 0.0005 }, backend }, async ({ port }) => {
    const before = await openTable(port, 3)
    const [host, second, late] = before
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await host.until(({ rematch }) => rematch, 'the end of the match')
    const code = freshCode()
    const sendReaction = (player: ScriptedPlayer, reactionGlyph: string) =>
      player.ask('REACTION_MESSAGE', { roomId: host.roomId, reactionGlyph })
    await sendReaction(host, 'RM:yes')
    await sendReaction(second, 'RM:yes')
    await sendReaction(host, `RC:${code}`)
    const returningPlayers = await Promise.all(before.map(({ name }) => ScriptedPlayer.connect(port, name)))
    await returningPlayers[0].join(code)
    await sendReaction(late, 'RM:yes')
    await returningPlayers[1].join(code)
    expect((await returningPlayers[1].until(({ players }) => players[1]?.ready)).awaits).toEqual([late.name])
    await returningPlayers[2].join(code)
    const next = await returningPlayers[2].until(({ phase }) => phase !== 'LOBBY', 'the next match')
    expect(next.players.map(({ isBot }) => isBot)).toEqual([false, false, false, true])
    for (const player of [...returningPlayers, ...before]) await player.leave()
  })
})

it.each([
  ['before the others have moved on', false],
  ['while the others wait in the next room', true],
])('does not wait for a player who joins another table %s', async (_, hasNextRoom) => {
  await withServer({ settings: { matchScale: 0.0005 }, backend }, async ({ port }) => {
    const [host, ann] = await openTable(port, 2, ['host', 'ann'])
    const { roomId } = host
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await host.until(({ rematch }) => rematch, 'the end of the match')
    for (const player of [host, ann]) await player.ask('REACTION_MESSAGE', { roomId, reactionGlyph: 'RM:yes' })
    const code = freshCode()
    const hostLater = await ScriptedPlayer.connect(port, host.name)
    const moveOn = async () => {
      await host.ask('REACTION_MESSAGE', { roomId, reactionGlyph: `RC:${code}` })
      await hostLater.join(code, 'host')
    }
    if (hasNextRoom) {
      await moveOn()
      await hostLater.until(({ awaits }) => awaits?.length === 1, 'Ann to be expected')
    }
    const [friend] = await openTable(port, 1)
    const annLater = await ScriptedPlayer.connect(port, ann.name)
    await annLater.join(friend.roomId, 'ann')
    await host.until(({ rematch }) => rematch?.votes.P2 !== 'confirmed' || rematch.freeSeats?.includes('P2'))
    if (!hasNextRoom) await moveOn()
    await hostLater.until(({ phase }) => phase !== 'LOBBY', 'the rematch')
    expect(friend.table?.players).toHaveLength(2)
    for (const player of [host, ann, hostLater, friend, annLater]) await player.leave()
  })
})

/** Plays a match to its end. Both players agree to a rematch, whose room has the returned code. */
async function agreeToRematch(port: number, tokens: string[]) {
  const players = await openTable(port, 2, tokens)
  const [host, ann] = players
  const vote = (player: ScriptedPlayer, reactionGlyph: string) =>
    player.ask('REACTION_MESSAGE', { roomId: host.roomId, reactionGlyph })
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  await host.until(({ rematch }) => rematch, 'the end of the match')
  for (const player of players) await vote(player, 'RM:yes')
  const code = freshCode()
  await vote(host, `RC:${code}`)
  const [hostLater, annLater] = await Promise.all(players.map(({ name }) => ScriptedPlayer.connect(port, name)))
  return { host, ann, hostLater, annLater, code, vote }
}

it.each([
  ['is refused', true],
  ['leaves at once', false],
])('the next room stays open for the others if the first player to come %s', async (_, isRefused) => {
  await withServer({ settings: { matchScale: 0.0005 }, backend }, async ({ port }) => {
    const { host, ann, hostLater, annLater, code } = await agreeToRematch(port, ['host', 'ann'])
    // Ann's page joins by itself, although she waits at another table.
    if (isRefused) await openTable(port, 1, ['ann'])
    const request = { roomId: code, displayName: 'Ann', accessToken: 'ann', returns: isRefused }
    const reply = await annLater.ask('JOIN_ROOM', request)
    expect(reply.type).toBe(isRefused ? 'ERROR' : 'OK')
    if (!isRefused) await annLater.ask('LEAVE_ROOM', annLater.keep(reply) && annLater.seatFields)
    await new Promise((resolve) => setTimeout(resolve, 50))
    await hostLater.join(code, 'host')
    for (const player of [host, ann, hostLater, annLater]) await player.leave()
  })
})

it('the rematch does not wait for a player who is already there when the vote arrives', async () => {
  await withServer({ settings: { matchScale: 0.0005 }, backend }, async ({ port }) => {
    const { host, ann, hostLater, annLater, code, vote } = await agreeToRematch(port, ['host', 'ann'])
    await annLater.join(code, 'ann')
    await vote(ann, 'RM:yes')
    await hostLater.join(code, 'host')
    await annLater.until(({ phase }) => phase !== 'LOBBY', 'the rematch')
    for (const player of [host, ann, hostLater, annLater]) await player.leave()
  })
})

it('saves the votes, and assigns the same seats in the next room', async () => {
  await withServer({ settings: { clockScale: 0.05, matchScale: 0.04 }, backend }, async ({ port }) => {
    // The host is a guest and therefore cannot prepare a room in the backend.
    const tokens = ['', 'user-2', 'user-3']
    const before = await openTable(
      port,
      3,
      tokens.map((token) => token || undefined),
    )
    const [host, second, third] = before
    const { roomId } = host
    const code = freshCode()
    const react = (player: ScriptedPlayer, reactionGlyph: string) =>
      player.errorOrOk(player.ask('REACTION_MESSAGE', { roomId, reactionGlyph }))

    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    expect(await react(host, `RC:${code}`)).toBe('Action not allowed')
    for (const player of before) player.play()
    const end = await host.until(({ rematch }) => rematch, 'the end of the match')
    expect(end.rematch).toEqual({ votes: { P1: 'idle', P2: 'idle', P3: 'idle', P4: 'confirmed' } })

    await react(host, 'RM:yes')
    await react(second, 'RM:yes')
    await react(third, 'RM:no')
    await react(third, 'RM:yes')
    expect(await react(host, `RC:${code}`)).toBe('OK')
    await second.leave()
    const reloaded = await ScriptedPlayer.connect(port, second.name)
    await reloaded.rebind(second)
    const votes = { P1: 'confirmed', P2: 'confirmed', P3: 'confirmed', P4: 'confirmed' }
    expect((await reloaded.until(({ rematch }) => rematch)).rematch).toMatchObject({ votes, roomCode: code })
    const stranger = await ScriptedPlayer.connect(port)
    expect((await stranger.ask('GET_PUBLIC_STATE', { roomId })).publicSnapshot).not.toHaveProperty('rematch')
    const ownReply = await stranger.ask('GET_PUBLIC_STATE', { roomId, reconnectToken: reloaded.token })
    expect(ownReply.publicSnapshot?.rematch).toMatchObject({ roomCode: code })
    await expect(stranger.join(freshCode())).rejects.toThrow('Room not found')
    await expect(stranger.create(code)).rejects.toThrow('Room already exists')

    await third.ask('LEAVE_ROOM', third.seatFields)
    // Both states are possible, because the vote ends almost immediately in this test.
    const hasLeft = ({ rematch }: RoomPublicSnapshot) =>
      rematch?.votes.P3 === 'left' || rematch?.freeSeats?.includes('P3')
    await host.until(hasLeft, 'the vote of somebody who left')
    await host.leave()
    await reloaded.until(({ hostPlayerId }) => hostPlayerId === 'P2', 'the mark of a host who is gone')
    for (const player of [third, reloaded, stranger]) await player.leave()
    const returningPlayers: ScriptedPlayer[] = []
    for (const seat of [2, 1, 0]) {
      const player = await ScriptedPlayer.connect(port, before[seat].name)
      await player.join(code, tokens[seat] || undefined)
      returningPlayers.push(player)
    }
    expect(returningPlayers.map(({ name, seat }) => `${name} in ${seat}`)).toEqual([
      'Guest P3 in P3',
      'Guest P2 in P2',
      'Guest P1 in P1',
    ])
    for (const player of returningPlayers) await player.leave()
  })
})

it('a guest who signs in after the match gets the same seat in the next room, whoever joins first', async () => {
  await withServer({ settings: { matchScale: 0.0005 }, backend }, async ({ port }) => {
    const [host] = await openTable(port, 1, ['user-1'])
    const { roomId } = host
    const before = ['Ann', 'Ben', 'Cho'].map(async (name) => {
      const player = await ScriptedPlayer.connect(port, name)
      player.guestId = `guest-${name}`
      return player
    })
    const [second, third, fourth] = await Promise.all(before)
    for (const player of [second, third, fourth]) await player.join(roomId)
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await host.until(({ rematch }) => rematch, 'the end of the match')

    await third.leave()
    const signedIn = await ScriptedPlayer.connect(port, 'Benjamin')
    await signedIn.rebind(third, { accessToken: 'user-3', guestId: 'guest-of-account' })
    const code = freshCode()
    for (const player of [host, signedIn]) {
      await player.ask('REACTION_MESSAGE', { roomId, reactionGlyph: 'RM:yes' })
    }
    await host.ask('REACTION_MESSAGE', { roomId, reactionGlyph: `RC:${code}` })
    const nextPage = await ScriptedPlayer.connect(port, 'Benjamin')
    nextPage.guestId = 'guest-of-account'
    await nextPage.join(code, 'user-3')
    expect(nextPage.seat).toBe('P3')
    for (const player of [host, second, fourth, signedIn, nextPage]) await player.leave()
  })
})

it('opens the next room although a restart has interrupted its opening', async () => {
  const interrupted: GameServerBackend = {
    ...backend,
    call: async (name) => {
      if (name === 'server_room_claim_v1') return { ok: false }
      return name === 'server_room_open_v1' ? { ok: false, reason: 'taken' } : { ok: true, over: [] }
    },
  }
  let isRestarted = false
  const call: GameServerBackend['call'] = (name, args) => (isRestarted ? interrupted : backend).call(name, args)
  await withServer({ settings: { matchScale: 0.0005 }, backend: { ...backend, call } }, async ({ port }) => {
    const [host] = await openTable(port, 1)
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await host.until(({ rematch }) => rematch, 'the end of the match')
    const code = freshCode()
    await host.ask('REACTION_MESSAGE', { roomId: host.roomId, reactionGlyph: `RC:${code}` })
    isRestarted = true
    const page = await ScriptedPlayer.connect(port, host.name)
    await page.join(code)
    expect(page.seat).toBe('P1')
    for (const player of [host, page]) await player.leave()
  })
})

it('reserves the next room for the players who named its code first', async () => {
  await withServer({ settings: { matchScale: 0.0005 }, backend }, async ({ port }) => {
    const [eavesdropper] = await openTable(port, 1, ['user-9'])
    const [host, guest] = await openTable(port, 2, ['user-1', 'user-2'])
    const code = freshCode()
    for (const player of [eavesdropper, host]) await player.ask('START_MATCH_WITH_BOTS', player.seatFields)
    for (const player of [eavesdropper, host]) await player.until(({ rematch }) => rematch, 'the end of the match')
    for (const player of [host, eavesdropper]) {
      const { roomId } = player
      await player.ask('REACTION_MESSAGE', { roomId, reactionGlyph: `RC:${code}` })
    }
    await eavesdropper.leave()
    const returningPlayers = await Promise.all([1, 2, 3].map(() => ScriptedPlayer.connect(port)))
    const seats = []
    for (const [at, user] of ['user-9', 'user-2', 'user-1'].entries()) {
      await returningPlayers[at].join(code, user)
      seats.push(returningPlayers[at].seat)
    }
    expect(seats).toEqual(['P3', 'P2', 'P1'])
    for (const player of [...returningPlayers, host, guest]) await player.leave()
  })
})

it('the host of the previous match stays host, whoever joins first and on any seat', async () => {
  await withServer({ settings: { matchScale: 0.0005 }, backend }, async ({ port }) => {
    const [host, second, third] = await openTable(port, 3, ['user-1', 'user-2', 'user-3'])
    const code = freshCode()
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await host.until(({ rematch }) => rematch, 'the end of the match')
    await host.ask('REACTION_MESSAGE', { roomId: host.roomId, reactionGlyph: `RC:${code}` })

    const returningPlayers = await Promise.all(
      ['Second', 'Third', 'Host'].map((name) => ScriptedPlayer.connect(port, name)),
    )
    const [early, mover, late] = returningPlayers
    await early.join(code, 'user-2', 'P1')
    await mover.join(code, 'user-3')
    const { hostPlayerId } = await mover.until(({ players }) => players.length === 3)
    expect(hostPlayerId).not.toBe('P1')
    await mover.ask('SELECT_SEAT', { roomId: code, targetSeatId: hostPlayerId })
    await late.join(code, 'user-1')
    const table = await late.until(({ players }) => players.some(({ displayName }) => displayName === 'Host'))
    expect(table.hostPlayerId).toBe(late.seat)
    for (const player of [...returningPlayers, host, second, third]) await player.leave()
  })
})

it('keeps partners with the same name apart, and does not wait for players who have not voted, even if the host’s connection is slow', async () => {
  await withServer({ settings: { clockScale: 0.1, matchScale: 0.0005 }, backend }, async ({ port }) => {
    const sitDown = async (code: string, guestId: string, name: string) => {
      const player = await ScriptedPlayer.connect(port, name)
      player.guestId = guestId
      await player.join(code)
      return player
    }
    const [host] = await openTable(port, 1)
    const { roomId } = host
    const silent = await sitDown(roomId, 'silent', 'Kim')
    const partner = await sitDown(roomId, 'partner', 'Alex')
    const opponent = await sitDown(roomId, 'opponent', 'Alex')
    const before = [host, silent, partner, opponent]
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await host.until(({ rematch }) => rematch, 'the end of the match')
    const sendReaction = (player: ScriptedPlayer, reactionGlyph: string) =>
      player.ask('REACTION_MESSAGE', { roomId, reactionGlyph })
    for (const player of [host, partner, opponent]) await sendReaction(player, 'RM:yes')
    const code = freshCode()
    await sendReaction(host, `RC:${code}`)
    await host.leave()
    await silent.until(({ hostPlayerId }) => hostPlayerId === silent.seat, 'the mark of a host who is gone')

    const returningPlayers = [await sitDown(code, 'opponent', 'Alex')]
    const lobby = await returningPlayers[0].until((table) => table.roomId === code)
    expect(lobby).toMatchObject({ hostPlayerId: 'P1', awaits: [host.name, 'Alex'] })
    returningPlayers.push(await sitDown(code, 'partner', 'Al'))
    expect(returningPlayers.map(({ seat }) => seat)).toEqual([opponent.seat, partner.seat])
    // The pages of the others continue the voice chat with the same players, but not with a newcomer of the same name.
    returningPlayers.push(await sitDown(code, 'newcomer', 'Alex'))
    const { players } = await returningPlayers[0].until((table) => table.players.length === 3)
    expect(players.map(({ previousSeat }) => previousSeat)).toEqual([
      undefined,
      { roomId, playerId: partner.seat },
      { roomId, playerId: opponent.seat },
    ])
    for (const player of [...before, ...returningPlayers]) await player.leave()
  })
})
