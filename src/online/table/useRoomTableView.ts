/*
 * Builds the view of an online table from the server's snapshots and the player's own unconfirmed
 * choices. Hooks first add what depends on time: the reveal pause, the running seconds and the
 * winner of the last trick. The snapshot is then turned into a basic view, overlaid with the
 * choices, and completed with the scorecard, the trick pause and the corner controls.
 */
import { SEATS, type SeatId } from '../../engine/rules/seats'
import { roomPhaseTimer } from '../../engine/view/roomPhaseTimer'
import { applyRoomTableOverlay } from '../../engine/view/roomTableOverlay'
import { buildTableViewFromSnapshot } from '../../engine/view/roomTableView'
import type { TableView } from '../../engine/view/tableView'
import { REACTIONS } from '../../engine/wire/reactions'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import { useRevealPause } from './useRevealPause'
import { useTrickWinner } from './useTrickWinner'

interface RoomTableInput {
  table: RoomPublicSnapshot
  privateSnapshot: RoomPrivateSnapshot | null
  mySeat: SeatId
  avatarUrl: string | null
  selectedBidValue: number | null
  pendingTrumpCardId: string | null
  isHandRead: boolean
  isTrayOpen: boolean
  unreadChats: number
}

/**
 * Bots and disconnected players are left out, because the scorecard should not wait for them.
 */
const isOtherHuman = (me: SeatId) => (player: RoomPublicSnapshot['players'][number]) =>
  player.playerId !== me && !player.isBot && player.connected

/**
 * Returns the data for rendering the table, or null if this version of the page does not know the phase of the match.
 */
export function useRoomTableView(input: RoomTableInput): TableView | null {
  const { privateSnapshot, mySeat, selectedBidValue, pendingTrumpCardId } = input
  const revealCeremonyActive = useRevealPause(input.table)
  // Renders the table again every second while its timer is running.
  useSecondsLeft(roomPhaseTimer(input.table)?.deadlineMs)
  // From here on the view uses the table that this hook returns, while the two timers above follow
  // the table as received.
  const { table: publicSnapshot, trickWinner } = useTrickWinner(input.table)

  const snapshots = { publicSnapshot, privateSnapshot, mySeat }
  const state = buildTableViewFromSnapshot({ ...snapshots, localPlayerAvatarUrl: input.avatarUrl })
  // Must stay below all the hooks, because React needs the same hooks in every render, even when
  // the phase is unknown.
  if (!state) return null
  const picks = { selectedBidValue, pendingTrumpCardId, revealCeremonyActive }
  const view = applyRoomTableOverlay({ state, ...snapshots, ...picks })
  // Waiting needs both: this player has read the hand, and at least one other human is connected.
  const isRead = input.isHandRead && publicSnapshot.players.some(isOtherHuman(mySeat))
  // The later entries replace those of the view. With four cards in the trick, PLAYING becomes
  // TRICK_PAUSE and gets the winner; with three, the spread value is false and changes nothing.
  return {
    ...view,
    scorecard: view.scorecard && { ...view.scorecard, isWaitingForOthers: isRead },
    ...(view.phase === 'PLAYING' && view.trick.length === SEATS.length && { phase: 'TRICK_PAUSE', trickWinner }),
    cornerControls: {
      soundOn: true,
      reactionTrayOpen: input.isTrayOpen,
      reactionGlyphs: REACTIONS,
      unreadChats: input.unreadChats,
      floatingReaction: null,
    },
  }
}
