import { expect, it } from 'vitest'
import { seededRandom } from '../../../src/engine/match/seededRandom'
import type { SeatId } from '../../../src/engine/rules/seats'
import type { RoomPublicSnapshot } from '../../../src/engine/wire/roomSnapshots'
import { NO_LIMITS, openTable, withServer } from './openTable'
import type { ScriptedPlayer } from './scriptedPlayer'

type Step = [SeatId, Parameters<ScriptedPlayer['command']>[0], Record<string, unknown>, string]

/** The timers run, but slowly enough for a busy machine. */
const CLOCK_SCALE = 0.2
/** With this seed, P1 has J♣ A♥ 7♥ J♠ first, and then also 10♣ 7♣ K♦ 8♦. P2 has clubs, diamonds, hearts and spades. */
const KNOWN_DEAL = 8

const OPENING: Step[] = [
  ['P1', 'PLACE_ASK', { bidValue: 70, commandId: undefined }, 'commandId is required'],
  ['P2', 'PLACE_ASK', { bidValue: 70 }, 'Only current asker may act'],
  ['P1', 'PLACE_ASK', { bidValue: 65 }, 'Invalid first asking bid'],
  ['P1', 'PLACE_ASK', { bidValue: 70, cardId: 'J-hearts' }, 'Card is not owned by player'],
  ['P1', 'PASS_ASK', {}, 'First asker has to bid'],
  ['P1', 'CALL_120', {}, 'CALL_120 is only allowed in the high-ask window'],
  ['P1', 'COUNTER_BID', { bidValue: 130 }, 'COUNTER_BID is only allowed in the high-ask window'],
  ['P1', 'SET_TRUMP', { trumpOwner: 'P1', trumpMode: 'OPEN' }, 'Cannot set trump outside playing phase'],
  ['P1', 'PLAY_CARD', { cardId: 'J-clubs' }, 'Cannot finalize: the table has moved on'],
  ['P1', 'START_NEXT_HAND', {}, 'Cannot finalize: the table has moved on'],
  ['P1', 'PLACE_ASK', { bidValue: 70, cardId: 'A-hearts' }, 'OK'],
  ['P3', 'PLACE_ASK', { bidValue: 80 }, 'Same team cannot overbid'],
  ['P2', 'PLACE_ASK', { bidValue: 70 }, 'Bid must be higher'],
  ['P2', 'PASS_ASK', {}, 'OK'],
  ['P2', 'PLACE_ASK', { bidValue: 80 }, 'Overbid window has expired'],
  ['P4', 'PASS_ASK', {}, 'OK'],
]

const CALLS: Step[] = [
  ['P1', 'PLACE_ASK', { bidValue: 80 }, 'PLACE_ASK is only allowed during FIRST_ASKING'],
  ['P2', 'COUNTER_BID', { bidValue: 130 }, 'COUNTER_BID requires an active call'],
  ['P1', 'CALL_120', { bidValue: 110 }, 'Invalid first asking bid'],
  ['P4', 'PASS_ASK', {}, 'OK'],
  ['P4', 'CALL_120', {}, 'Overbid window has expired'],
  ['P1', 'CALL_120', {}, 'OK'],
  ['P2', 'CALL_120', {}, 'CALL_120 already active'],
  ['P3', 'COUNTER_BID', { bidValue: 130 }, 'Same team cannot overbid'],
  ['P2', 'COUNTER_BID', { bidValue: 120 }, 'Counterbid must be higher'],
  ['P2', 'PASS_ASK', {}, 'OK'],
  ['P2', 'COUNTER_BID', { bidValue: 130 }, 'Counter-bid window has expired'],
  ['P4', 'PASS_ASK', {}, 'OK'],
]

const TRUMP_AND_CARDS: Step[] = [
  ['P2', 'SET_TRUMP', { trumpOwner: 'P2', trumpMode: 'OPEN' }, 'Only current asker may act'],
  ['P1', 'SET_TRUMP', { trumpOwner: 'P1', trumpMode: 'HIDDEN' }, 'OK'],
  ['P2', 'PLAY_CARD', { cardId: 'Q-clubs' }, 'Only current asker may act'],
  ['P1', 'PLAY_CARD', {}, 'cardId is required'],
  ['P1', 'PLAY_CARD', { cardId: 'Q-clubs' }, 'Card is not owned by player'],
  ['P1', 'PLAY_CARD', { cardId: 'A-hearts' }, 'Closed trump card cannot be played now'],
  ['P1', 'PLAY_CARD', { cardId: '7-hearts' }, 'Closed trump card cannot be played now'],
  ['P1', 'PLAY_CARD', { cardId: 'J-clubs', playClosed: true }, 'OK'],
  ['P2', 'PLAY_CARD', { cardId: '9-diamonds' }, 'Must follow suit: close card not in led suit'],
]

it('rejects illegal moves with the right error, and leaves the table unchanged', async () => {
  const settings = { clockScale: CLOCK_SCALE, rates: NO_LIMITS }
  await withServer({ settings, random: seededRandom(KNOWN_DEAL) }, async ({ port }) => {
    const players = await openTable(port, 4)
    const [host] = players
    const readState = async (): Promise<RoomPublicSnapshot> => {
      const { publicSnapshot, error } = await host.ask('GET_PUBLIC_STATE', host.seatFields)
      if (!publicSnapshot) throw new Error(error)
      return { ...publicSnapshot, serverTimeMs: 0 }
    }

    async function runSteps(steps: Step[]): Promise<void> {
      for (const [seat, type, fields, expected] of steps) {
        const player = players.find((one) => one.seat === seat) ?? host
        const before = await readState()
        expect(`${type}: ${await player.errorOrOk(player.command(type, fields))}`).toBe(`${type}: ${expected}`)
        if (expected !== 'OK') expect(await readState()).toEqual(before)
      }
    }

    await host.ask('START_MATCH', host.seatFields)
    for (const player of players) await player.ask('ENTER_LIVE_TABLE', player.seatFields)
    await host.until((table) => table.askTimingWindow?.phase === 'OPENING')
    await runSteps(OPENING)
    await host.until((table) => table.askTimingWindow?.phase === 'HIGH_ASK_INITIAL')
    await runSteps(CALLS)
    await host.until((table) => table.openTrumpDecisionDeadlineMs)
    await runSteps(TRUMP_AND_CARDS)
    // The rules decide whether a card is played face down, whatever the page has requested.
    expect((await readState()).currentTrick?.playedCards[0]).toEqual({
      playerId: 'P1',
      card: { id: 'J-clubs', rank: 'J', suit: 'clubs' },
    })
    for (const player of players) await player.leave()
  })
})

it('a repeated command is applied once and gets the same reply', async () => {
  await withServer({ random: seededRandom(KNOWN_DEAL) }, async ({ port }) => {
    const players = await openTable(port, 4)
    const [first, second] = players
    await first.ask('START_MATCH', first.seatFields)
    for (const player of players) await player.ask('ENTER_LIVE_TABLE', player.seatFields)
    await first.until((table) => table.askTimingWindow?.phase === 'OPENING')

    const refusedCommandId = 'aaaa'
    expect(await second.errorOrOk(second.command('PLACE_ASK', { bidValue: 80 }, refusedCommandId))).toMatch(
      'current asker',
    )
    const bid = { bidValue: 70 }
    expect(await first.errorOrOk(first.command('PLACE_ASK', bid, 'bbbb'))).toBe('OK')
    expect(await first.errorOrOk(first.command('PLACE_ASK', bid, 'bbbb'))).toBe('OK')
    // The bid would be legal by now, but the repeated command gets its first result.
    expect(await second.errorOrOk(second.command('PLACE_ASK', { bidValue: 80 }, refusedCommandId))).toMatch(
      'current asker',
    )
    const { publicSnapshot } = await first.ask('GET_PUBLIC_STATE', first.seatFields)
    expect(publicSnapshot?.askHistory).toHaveLength(1)
    for (const player of players) await player.leave()
  })
})

it('rejects a command for an earlier decision, and accepts the next one', async () => {
  const settings = { clockScale: CLOCK_SCALE, rates: NO_LIMITS }
  await withServer({ settings, random: seededRandom(KNOWN_DEAL) }, async ({ port }) => {
    const players = await openTable(port, 4)
    const [caller, opponent, , partner] = players
    const sendCommand = (player: ScriptedPlayer, ...command: Parameters<ScriptedPlayer['command']>) =>
      player.errorOrOk(player.command(...command))
    await caller.ask('START_MATCH', caller.seatFields)
    for (const player of players) await player.ask('ENTER_LIVE_TABLE', player.seatFields)
    await caller.until((table) => table.askTimingWindow?.phase === 'OPENING')
    await sendCommand(caller, 'PLACE_ASK', { bidValue: 70 })
    for (const player of [opponent, partner]) await sendCommand(player, 'PASS_ASK')

    const { actionEpoch } = await opponent.until((table) => table.askTimingWindow?.phase === 'HIGH_ASK_INITIAL')
    // The decision stays the same when another player passes.
    expect(await sendCommand(partner, 'PASS_ASK', { actionEpoch })).toBe('OK')
    expect(await sendCommand(caller, 'CALL_120', { actionEpoch })).toBe('OK')
    expect(await sendCommand(opponent, 'PASS_ASK', { actionEpoch })).toBe('Stale room revision')
    const { actionEpoch: counter } = await opponent.until((table) => table.askTimingWindow?.phase === 'HIGH_ASK')
    expect(await sendCommand(opponent, 'PASS_ASK', { actionEpoch: counter })).toBe('OK')
    expect(await sendCommand(partner, 'PASS_ASK')).toBe('OK')

    const { actionEpoch: choice } = await caller.until((table) => table.openTrumpDecisionDeadlineMs)
    await sendCommand(caller, 'SET_TRUMP', { trumpOwner: 'P1', trumpMode: 'HIDDEN', actionEpoch: choice })
    const { actionEpoch: turn } = await caller.until((table) => table.turnTimeout)
    expect(await sendCommand(caller, 'PLAY_CARD', { cardId: 'J-clubs', actionEpoch: choice })).toBe(
      'Stale room revision',
    )
    expect(await sendCommand(caller, 'PLAY_CARD', { cardId: 'J-clubs', actionEpoch: turn })).toBe('OK')
    for (const player of players) await player.leave()
  })
})
