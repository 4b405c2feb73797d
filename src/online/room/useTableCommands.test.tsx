// @vitest-environment happy-dom
import { cleanup, renderHook, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { openTable, withServer } from '../../../server/game/tests/openTable'
import { seededRandom } from '../../engine/match/seededRandom'
import { applyRoomTableOverlay } from '../../engine/view/roomTableOverlay'
import { buildTableViewFromSnapshot } from '../../engine/view/roomTableView'
import type { TableHandlers, TableView } from '../../engine/view/tableView'
import type { RoomPrivateSnapshot } from '../../engine/wire/roomSnapshots'
import { useGameSocket, useSocketFrames } from '../socket/useGameSocket'
import { readLastPrivateRoom, saveLastPrivateRoom } from './privateRoomSession'
import { buildRoomTableHandlers } from './roomTableHandlers'
import { useRoomSeat } from './useRoomSeat'
import { useTableCommands } from './useTableCommands'

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

/**
 * The bid selection is kept outside React state. `tap` selects a value, selects a trump card and
 * confirms in one go, with no render in between, so the getters must return what was written a
 * moment before.
 */
const picks = { value: null as number | null, trump: null as string | null }

/** Plays the first move that the table allows. */
function tap(table: TableView, on: TableHandlers): void {
  // A legal card comes first, then a pass. A bid is made only when passing is not allowed, and it
  // uses the first legal value and the first card in the hand.
  const playable = table.hand.find((card) => card.legalToPlay)
  if (playable) on.onPlayCard(playable)
  else if (table.bidUI?.isLocalActive && table.bidUI.canPass) on.onPassBid()
  else if (table.bidUI?.isLocalActive) {
    on.onSelectBidValue(table.legalBidValues[0])
    on.onSelectTrumpCard(table.hand[0])
    on.onConfirmBid()
  }
}

it('plays a whole hand by taps, without a single error', async () => {
  // The hook then opens its connection with the `ws` client, which talks to the real server
  // started below.
  vi.stubGlobal('WebSocket', WebSocket)
  await withServer({ settings: { clockScale: 0.05 }, random: seededRandom(7) }, async ({ port }) => {
    const [host] = await openTable(port, 1)
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    const { roomId, seat: mySeat, token: reconnectToken, name: displayName } = host
    const seat = { roomId, playerId: mySeat, reconnectToken, displayName, isHost: true, tableCode: roomId }
    // The seat is stored before the hook mounts, so that the page can take over the place that the
    // host connection gives up on the next line.
    saveLastPrivateRoom(seat)
    await host.leave()

    let tapCount = 0
    const scorecard: { close?: () => void } = {}
    let onAnswer = () => {}
    // Collects every error text that any render has shown. An error disappears after a few
    // seconds, so a look at the last render alone could miss it.
    const refusals = new Set<string>()
    const { result } = renderHook(() => {
      const socket = useGameSocket({ url: `ws://127.0.0.1:${port}/ws`, autoConnect: true })
      useRoomSeat(socket, roomId, 'gprm-rebind')
      // The arrow function looks up `onAnswer` at each call, so the mock assigned near the end of
      // the test takes effect without a new render.
      const { context, errorText } = useTableCommands(socket, () => onAnswer())
      const [privateSnapshot, setPrivateSnapshot] = useState<RoomPrivateSnapshot | null>(null)
      useSocketFrames(socket, (frame) => frame.privateSnapshot && setPrivateSnapshot(frame.privateSnapshot))
      const publicSnapshot = socket.lastPublicSnapshot
      if (errorText) refusals.add(errorText)
      if (publicSnapshot) {
        const table = { publicSnapshot, privateSnapshot, mySeat }
        const on = buildRoomTableHandlers({
          ...context,
          ...table,
          roomId,
          getSelectedBidValue: () => picks.value,
          setSelectedBidValue: (value) => {
            picks.value = value
          },
          getPendingTrumpCardId: () => picks.trump,
          setPendingTrumpCardId: (id) => {
            picks.trump = id
          },
          onExitToLobby: () => {},
        })
        const state = buildTableViewFromSnapshot(table)
        const noSelection = { selectedBidValue: null, pendingTrumpCardId: null, revealCeremonyActive: false }
        // `tapCount` holds the revision of the last render. A render caused by something else,
        // such as an error text, has the same revision and makes no second tap.
        const isNews = publicSnapshot.revision !== tapCount
        tapCount = publicSnapshot.revision
        // Keeps the handler built from the closed hand's snapshot. Once it is set, the condition
        // below also stops all further taps, so the next hand is left alone.
        if (publicSnapshot.phase === 'CLOSED') scorecard.close = on.onSkipScorecard
        // The timeout moves the tap out of the render, because a tap sends a command and can set
        // state.
        if (state && isNews && !scorecard.close)
          setTimeout(() => tap(applyRoomTableOverlay({ ...table, ...noSelection, state }), on))
      }
      return publicSnapshot
    })
    await waitFor(() => expect(result.current?.phase).toBe('CLOSED'))
    const playedCards = result.current?.completedTricks?.flatMap((trick) => trick.playedCards) ?? []
    expect(playedCards.filter((card) => card.playerId === mySeat).length).toBeGreaterThan(3)
    // The token in storage has been replaced, so the seat was bound again and the new token was
    // saved for this room.
    expect(readLastPrivateRoom(roomId)?.reconnectToken).not.toBe(reconnectToken)

    await waitFor(() => expect(result.current?.handNumber).toBe(2))
    // The player closes the scorecard just as the next hand starts. No error is shown, because the tap was meant to
    // start that hand.
    const onReply = vi.fn()
    onAnswer = onReply
    // The table is at hand 2 by now, but this handler still holds the snapshot of the closed hand.
    scorecard.close?.()
    // The callback runs for accepted and refused commands alike, but not for a lost reply, so this
    // waits for a real answer.
    await waitFor(() => expect(onReply).toHaveBeenCalled())
    const { revision } = result.current ?? {}
    // A further revision means the hook has rendered since the reply, so an error text from it
    // would already be in `refusals`.
    await waitFor(() => expect(result.current?.revision).not.toBe(revision))
    expect([...refusals]).toEqual([])
  })
})
