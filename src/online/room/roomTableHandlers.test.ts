import { expect, it } from 'vitest'
import { buildDeck, type Card } from '../../engine/rules/cards'
import type { SeatId } from '../../engine/rules/seats'
import type { TableHandlers } from '../../engine/view/tableView'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { buildRoomTableHandlers, type GameCommand } from './roomTableHandlers'
import { buildRoomView } from './roomView'

const DECK = buildDeck()

function card(id: string): Card {
  const matchingCard = DECK.find((card) => card.id === id)
  if (!matchingCard) throw new Error(`No card ${id}`)
  return matchingCard
}

const TABLE: RoomPublicSnapshot = {
  roomId: 'ABC123',
  hostPlayerId: 'P1',
  phase: 'FIRST_ASKING',
  revision: 1,
  handNumber: 1,
  dealer: 'P4',
  players: [],
}
const OWN: RoomPrivateSnapshot = { selfPlayerId: 'P1', hand: [card('J-hearts'), card('9-clubs')] }

type Tap = {
  table: Partial<RoomPublicSnapshot>
  privateFields?: Partial<RoomPrivateSnapshot>
  picks?: { value?: number; trump?: string }
  isBusy?: boolean
}

/** Returns the command that a tap of P1 sends, or the error that the tap shows. */
function outcomeOf({ table, privateFields, picks = {}, isBusy = false }: Tap, tap: (on: TableHandlers) => void) {
  const sentCommands: unknown[] = []
  const context = {
    send: ({ requestId, commandId, roomId, playerId, ...command }: GameCommand & { commandId?: string }) => {
      sentCommands.push(command)
      return true
    },
    roomId: 'ABC123',
    mySeat: 'P1' as SeatId,
    publicSnapshot: { ...TABLE, ...table },
    privateSnapshot: { ...OWN, ...privateFields },
    isAnyActionInflight: () => isBusy,
    registerInflight: () => {},
    showSafeError: (_kind: string, text: string) => sentCommands.push(text),
    getPendingTrumpCardId: () => picks.trump ?? null,
    setPendingTrumpCardId: () => {},
    getSelectedBidValue: () => picks.value ?? null,
    setSelectedBidValue: () => {},
    onExitToLobby: () => {},
  }
  tap(buildRoomTableHandlers(context))
  return sentCommands
}

const bid = (value: number, playerId: SeatId) =>
  ({ value, playerId, teamId: playerId === 'P1' || playerId === 'P3' ? 'TeamA' : 'TeamB' }) as const
const opening = { askTimingWindow: { phase: 'OPENING', deadlineMs: 1, askingTeam: 'TeamA' } } as const
const call = {
  phase: 'FIRST_ASKING_COMPLETE',
  askTimingWindow: { ...opening.askTimingWindow, phase: 'HIGH_ASK_INITIAL' },
} as const
const counter = {
  phase: 'FIRST_ASKING_COMPLETE',
  askTimingWindow: { ...opening.askTimingWindow, phase: 'HIGH_ASK' },
} as const
const MOVED_ON = 'The phase has moved on.'

it.each<[string, Tap, unknown[]]>([
  [
    'opens with its trump card',
    { table: opening, picks: { value: 60, trump: 'J-hearts' } },
    [{ type: 'PLACE_ASK', bidValue: 60, cardId: 'J-hearts' }],
  ],
  [
    'names no card that left the hand',
    { table: opening, picks: { value: 60, trump: 'A-clubs' } },
    [{ type: 'PLACE_ASK', bidValue: 60 }],
  ],
  [
    'names the question that the player saw',
    { table: { ...opening, actionEpoch: 7 }, picks: { value: 60 } },
    [{ type: 'PLACE_ASK', bidValue: 60, actionEpoch: 7 }],
  ],
  ['waits while the first asker is another', { table: { ...opening, dealer: 'P2' }, picks: { value: 60 } }, [MOVED_ON]],
  [
    'calls over a small bid',
    { table: { ...call, currentBid: bid(80, 'P3') }, picks: { value: 130 } },
    [{ type: 'CALL_120', bidValue: 130 }],
  ],
  [
    'counters the other team',
    { table: { ...counter, currentBid: bid(120, 'P2') }, picks: { value: 130 } },
    [{ type: 'COUNTER_BID', bidValue: 130 }],
  ],
  [
    'never counters its own team',
    { table: { ...counter, currentBid: bid(120, 'P3') }, picks: { value: 130 } },
    [MOVED_ON],
  ],
  ['does nothing while a card waits for its answer', { table: opening, picks: { value: 60 }, isBusy: true }, []],
])('a confirmed bid %s', (_name, tap, expectedCommands) =>
  expect(outcomeOf(tap, (on) => on.onConfirmBid())).toEqual(expectedCommands),
)

function trick(ledCard: string | null, turn: SeatId = 'P1'): Partial<RoomPublicSnapshot> {
  return {
    phase: 'PLAYING',
    trumpOwner: 'P2',
    trumpMode: 'HIDDEN',
    currentTrick: {
      trickNumber: 2,
      leader: 'P4',
      turn,
      playedCards: ledCard ? [{ playerId: 'P4', card: card(ledCard) }] : [],
    },
  }
}

it.each<[string, Tap, unknown]>([
  [
    'face up when it follows',
    { table: trick('A-hearts') },
    { type: 'PLAY_CARD', cardId: 'J-hearts', playClosed: false },
  ],
  [
    'face down when nothing follows',
    { table: trick('A-spades') },
    { type: 'PLAY_CARD', cardId: 'J-hearts', playClosed: true },
  ],
  ['face up when it leads', { table: trick(null) }, { type: 'PLAY_CARD', cardId: 'J-hearts', playClosed: false }],
  [
    'as it is when it is the locked trump',
    { table: trick('A-spades'), privateFields: { hand: [], closedTrumpCard: card('J-hearts') } },
    { type: 'PLAY_CARD', cardId: 'J-hearts', playClosed: false },
  ],
  ['not out of turn', { table: trick(null, 'P2') }, "It's not your turn yet."],
  ['not when it is gone', { table: trick(null), privateFields: { hand: [] } }, 'Card unavailable. Try again.'],
  ['not between hands', { table: { phase: 'CLOSED' } }, MOVED_ON],
])('a card is played %s', (_name, tap, expectedCommands) =>
  expect(outcomeOf(tap, (on) => on.onPlayCard(card('J-hearts')))).toEqual([expectedCommands]),
)

it('shows four seats, and only the cards of its own player', () => {
  const player = {
    displayName: 'Ann',
    teamId: 'TeamA',
    ready: true,
    isBot: false,
    botTookOver: false,
    connected: true,
    handSize: 8,
  } as const
  const table = {
    ...TABLE,
    players: [{ ...player, playerId: 'P1' as const }],
    finalBidder: 'P2' as const,
    finalBidValue: 100,
  }
  const view = buildRoomView(table, { ...OWN, selfPlayerId: 'P3' }, 'P1')
  expect(view.seats.map((seat) => [seat.displayName, seat.teamId, seat.connected])).toEqual([
    ['Ann', 'TeamA', true],
    ['', 'TeamB', false],
    ['', 'TeamA', false],
    ['', 'TeamB', false],
  ])
  expect(view).toMatchObject({
    ownHand: [],
    trump: { kind: 'hidden', ownerPlayerId: 'P2' },
    bid: { kind: 'final', value: 100 },
  })
})
