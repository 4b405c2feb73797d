import { SECOND_PHASE_BIDS } from '../../engine/rules/bids'
import type { Card } from '../../engine/rules/cards'
import { nextSeat, type SeatId, teamIdOfSeat } from '../../engine/rules/seats'
import { ownPrivateSnapshot } from '../../engine/view/roomTableView'
import type { TableHandlers } from '../../engine/view/tableView'
import { newCommandId, newRequestId } from '../../engine/wire/requestIds'
import type { GameCommandType, RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

export type RoomActionKind = 'bid' | 'trump' | 'play'
export type GameCommand = RoomRequest<GameCommandType>

export type RoomTableHandlerContext = {
  readonly send: (command: GameCommand) => boolean
  readonly roomId: string
  readonly mySeat: SeatId
  readonly publicSnapshot: RoomPublicSnapshot | null
  readonly privateSnapshot: RoomPrivateSnapshot | null
  /** True while a command is pending. No other command can be sent then, because the reply may change the table. */
  readonly isAnyActionInflight: () => boolean
  /** Called right before the command is sent. */
  readonly registerInflight: (kind: RoomActionKind, requestId: string) => void
  readonly showSafeError: (kind: RoomActionKind, message: string) => void
  /** The trump card that the player has selected for the next bid. */
  readonly getPendingTrumpCardId: () => string | null
  readonly setPendingTrumpCardId: (cardId: string | null) => void
  readonly getSelectedBidValue: () => number | null
  readonly setSelectedBidValue: (value: number | null) => void
  /** Called when the player has closed the scorecard. The table may still wait for the other players. */
  readonly onHandRead?: () => void
  readonly onExitToLobby: () => void
  readonly onTapEmote?: () => void
  readonly onToggleMute?: () => void
  readonly onSelectReaction?: (glyph: string) => void
  readonly onTapSeat?: (seat: SeatId) => void
}

const MOVE_ERROR_TEXTS = {
  movedOn: 'The phase has moved on.',
  notYourTurn: "It's not your turn yet.",
  cardGone: 'Card unavailable. Try again.',
}

const [LOWEST_CALL] = SECOND_PHASE_BIDS
const isCall = (value: number) => SECOND_PHASE_BIDS.some((bid) => bid === value)

function roomCommandRequestId(kind: string): string {
  return newRequestId(`gprm-pt-${kind}`)
}

function canPlaceAsk(snapshot: RoomPublicSnapshot, seat: SeatId): boolean {
  const { phase, currentBid, askTimingWindow: window, dealer } = snapshot
  if (phase !== 'FIRST_ASKING') return false
  const team = teamIdOfSeat(seat)
  if (currentBid) return window?.phase === 'FIRST_PHASE' && currentBid.teamId !== team
  return window?.phase === 'OPENING' && window.askingTeam === team && dealer !== undefined && nextSeat(dealer) === seat
}

function canCall120({ phase, currentBid, askTimingWindow }: RoomPublicSnapshot): boolean {
  const isOpen = phase === 'FIRST_ASKING_COMPLETE' && askTimingWindow?.phase === 'HIGH_ASK_INITIAL'
  return isOpen && (currentBid?.value ?? 0) < LOWEST_CALL
}

function canCounterBid({ phase, currentBid, askTimingWindow }: RoomPublicSnapshot, seat: SeatId): boolean {
  const isOpen = phase === 'FIRST_ASKING_COMPLETE' && askTimingWindow?.phase === 'HIGH_ASK'
  return isOpen && (currentBid?.value ?? 0) >= LOWEST_CALL && currentBid?.teamId !== teamIdOfSeat(seat)
}

/** Turns taps at an online table into commands for the server. The table itself changes only with the next snapshot. */
export function buildRoomTableHandlers(context: RoomTableHandlerContext): TableHandlers {
  const { roomId, mySeat, publicSnapshot: snapshot, showSafeError } = context
  const privateSnapshot = ownPrivateSnapshot(context.privateSnapshot, mySeat)

  /** Creates the fields that all commands share, and registers the command as pending before it is sent. */
  function newCommandFields(kind: RoomActionKind, name: string) {
    const requestId = roomCommandRequestId(name)
    context.registerInflight(kind, requestId)
    return { requestId, roomId, playerId: mySeat, commandId: newCommandId(), actionEpoch: snapshot?.actionEpoch }
  }

  /** Ignores taps while no table is loaded or a command is pending. */
  function unlessCommandPending(act: (table: RoomPublicSnapshot) => void): void {
    if (snapshot && !context.isAnyActionInflight()) act(snapshot)
  }

  /**
   * Returns the value and the trump card of a bid. If the selected card is no longer in the hand, none is sent, and the
   * server uses the trump card of the player's last bid.
   */
  function bidFields(bidValue: number) {
    const cardId = context.getPendingTrumpCardId()
    return { bidValue, ...(privateSnapshot?.hand.some((card) => card.id === cardId) && cardId && { cardId }) }
  }

  function callOrCounter(table: RoomPublicSnapshot, value: number): boolean {
    if (isCall(value) && canCall120(table))
      context.send({ type: 'CALL_120', ...newCommandFields('bid', 'call_120'), ...bidFields(value) })
    else if (isCall(value) && value > LOWEST_CALL && canCounterBid(table, mySeat))
      context.send({ type: 'COUNTER_BID', ...newCommandFields('bid', 'counter_bid'), ...bidFields(value) })
    else return false
    return true
  }

  function confirmBid(table: RoomPublicSnapshot): void {
    const value = context.getSelectedBidValue()
    if (value === null) return
    if (canPlaceAsk(table, mySeat))
      context.send({ type: 'PLACE_ASK', ...newCommandFields('bid', 'place_ask'), ...bidFields(value) })
    else if (!callOrCounter(table, value)) {
      showSafeError('bid', MOVE_ERROR_TEXTS.movedOn)
      return
    }
    context.setSelectedBidValue(null)
    context.setPendingTrumpCardId(null)
  }

  function chooseTrumpMode(table: RoomPublicSnapshot, choice: 'OPEN' | 'CLOSED'): void {
    const isAsked = table.phase === 'FIRST_ASKING_COMPLETE' && table.openTrumpDecisionDeadlineMs !== undefined
    if (!isAsked || table.trumpOwner !== mySeat) return
    const trumpMode = choice === 'OPEN' ? 'OPEN' : 'HIDDEN'
    context.send({
      type: 'SET_TRUMP',
      ...newCommandFields('trump', 'set_trump_open_closed'),
      trumpOwner: mySeat,
      trumpMode,
    })
  }

  function playCard(table: RoomPublicSnapshot, { id }: Pick<Card, 'id'>): void {
    const isHeld = privateSnapshot?.closedTrumpCard?.id === id || privateSnapshot?.hand.some((card) => card.id === id)
    const errorText =
      (table.phase !== 'PLAYING' && MOVE_ERROR_TEXTS.movedOn) ||
      (table.currentTrick?.turn !== mySeat && MOVE_ERROR_TEXTS.notYourTurn) ||
      (!isHeld && MOVE_ERROR_TEXTS.cardGone)
    if (errorText) showSafeError('play', errorText)
    else
      context.send({
        type: 'PLAY_CARD',
        ...newCommandFields('play', 'play_card'),
        cardId: id,
        playClosed: isPlayedClosed(table, id),
      })
  }

  function isPlayedClosed(table: RoomPublicSnapshot, cardId: string): boolean {
    const ledSuit = table.currentTrick?.playedCards[0]?.card?.suit
    if (!privateSnapshot || !ledSuit || privateSnapshot.closedTrumpCard?.id === cardId) return false
    const isTrumpHidden = Boolean(table.trumpOwner && table.trumpMode && !table.trumpRevealed)
    return isTrumpHidden && !privateSnapshot.hand.some((card) => card.suit === ledSuit)
  }

  return {
    onSelectBidValue: context.setSelectedBidValue,
    onSelectTrumpCard: (card) => context.setPendingTrumpCardId(card.id),
    onConfirmBid: () => unlessCommandPending(confirmBid),
    onPassBid: () =>
      unlessCommandPending(() => context.send({ type: 'PASS_ASK', ...newCommandFields('bid', 'pass_ask') })),
    onCallHighAsk: (value) =>
      unlessCommandPending((table) => callOrCounter(table, value) || showSafeError('bid', MOVE_ERROR_TEXTS.movedOn)),
    onCounterHighAsk: (value) =>
      unlessCommandPending((table) => {
        if (!canCounterBid(table, mySeat)) showSafeError('bid', MOVE_ERROR_TEXTS.movedOn)
        else context.send({ type: 'COUNTER_BID', ...newCommandFields('bid', 'counter_bid'), ...bidFields(value) })
      }),
    onChooseOpenClosed: (choice) => unlessCommandPending((table) => chooseTrumpMode(table, choice)),
    onPlayCard: (card) => unlessCommandPending((table) => playCard(table, card)),
    onSkipTrickPause: () => {},
    onSkipScorecard: () =>
      unlessCommandPending(({ phase }) => {
        if (phase !== 'CLOSED') return
        context.send({ type: 'START_NEXT_HAND', ...newCommandFields('bid', 'start-next-hand') })
        context.onHandRead?.()
      }),
    onExitToLobby: context.onExitToLobby,
    onTapEmote: () => context.onTapEmote?.(),
    onToggleMute: () => context.onToggleMute?.(),
    onSelectReaction: (glyph) => context.onSelectReaction?.(glyph),
    ...(context.onTapSeat && { onTapSeat: context.onTapSeat }),
  }
}
