/*
 * Draws a private match from the server's snapshots and hands the player's taps to handlers that
 * work on the socket. Each render derives the occasion for leaving, the result state and a view
 * from the current snapshots, then builds the handlers around them. Picks, open dialogs and the
 * unread count live in this component because the table, the rematch dialog and the parts around
 * the table share them. If no view can be built, a fallback table is drawn instead.
 */
import { useState } from 'react'
import { PendingLevelUpOverlay } from '../../economy/levelUp/PendingLevelUpOverlay'
import type { SeatId } from '../../engine/rules/seats'
import { isRoomMatchOver } from '../../engine/view/roomScorecard'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { ServerError } from '../../engine/wire/serverFrames'
import { LazyDialog, LazyPart } from '../../shell/controls/LazyPart'
import { lazyComponent, preloadedComponent } from '../../shell/controls/lazyComponent'
import { useRunningMatch } from '../../shell/hooks/runningMatch'
import { updateMusicPrefs } from '../../shell/music/musicPrefs'
import { currentProduct } from '../../shell/product/product'
import { HostedTable } from '../../table/frame/HostedTable'
import { TableFrame } from '../../table/frame/TableFrame'
import { useTablePlayer } from '../../table/frame/useTablePlayer'
import { giveUpSeat } from '../room/giveUpSeat'
import type { StoredSeat } from '../room/privateRoomSession'
import { buildRoomTableHandlers } from '../room/roomTableHandlers'
import { useTableCommands } from '../room/useTableCommands'
import { useSpectatorCount } from '../roomStats/useSpectatorCount'
import { connectionLabel } from '../socket/connectionStatus'
import type { GameSocket } from '../socket/useGameSocket'
import { useTableVoice } from '../voice/useTableVoice'
import { AroundTable } from './AroundTable'
import { BidAnnouncer } from './BidAnnouncer'
import type { LeaveOccasion } from './leaveTexts'
import { accountAtSeat, humanSeatCount, isLeavingCostly, wasStartedUnready } from './roomResult'
import { TableSettingsControl } from './TableControls'
import { useLeaveConfirmation } from './useLeaveConfirmation'
import { useReactionTray } from './useReactionTray'
import { useRoomReward } from './useRoomReward'
import { useRoomSounds } from './useRoomSounds'
import { useRoomTableView } from './useRoomTableView'
import { useSeatBubbles } from './useSeatBubbles'
import { useSeatRivalries } from './useSeatRivalries'
import { useSelection } from './useSelection'

const REMATCH = preloadedComponent(() => import('./lazyParts').then((m) => m.Rematch))
const LEAVE_DIALOG = preloadedComponent(() => import('./lazyParts').then((m) => m.LeaveMatchConfirm))
const FALLBACK_TABLE = lazyComponent(() => import('./FallbackTable').then((m) => m.FallbackTable))
const SETTINGS = preloadedComponent(() => import('../../table/settings/TableSettings').then((m) => m.TableSettings))

interface RoomTableProps {
  socket: GameSocket
  seat: StoredSeat
  table: RoomPublicSnapshot
  privateSnapshot: RoomPrivateSnapshot | null
  isSpectator: boolean
  /** True if "back" was pressed while the table was loading. */
  isLeaving: boolean
  /** The reason why the table has closed after the match. */
  closing: ServerError | null
}

/** The delay before the rewards are shown, so that the player can read the result first. */
const REWARD_DELAY_MS = 3000

/**
 * Both phases count as one stage, so the key for the picked trump card stays 'bidding true' when
 * FIRST_ASKING turns into FIRST_ASKING_COMPLETE.
 */
const BIDDING_PHASES = ['FIRST_ASKING', 'FIRST_ASKING_COMPLETE']

/** What happens to the player's seat while another page is open. */
const SEAT_TEXTS: Readonly<Record<LeaveOccasion, string>> = {
  running: 'Going there leaves this match.',
  'running-guest': 'Going there leaves this match.',
  alone: 'This match ends if you stay away for two minutes.',
  'between-hands': 'Your seat is kept for you.',
  'started-unready': 'Your seat is kept for you.',
  'match-over': '',
}

/**
 * The order of the checks decides which occasion wins. A finished match is tested before the
 * number of humans, so a closed match with one human and bots gives 'match-over' and not 'alone'.
 * The ready flag matters only with two or more humans and free leaving: ready false gives
 * 'started-unready', otherwise the result is 'between-hands'.
 */
function leaveOccasion(table: RoomPublicSnapshot, seat: SeatId, isSignedIn: boolean): LeaveOccasion {
  if (isLeavingCostly(table, seat)) return isSignedIn ? 'running' : 'running-guest'
  if (table.phase === 'CLOSED' && isRoomMatchOver(table)) return 'match-over'
  if (humanSeatCount(table) < 2) return 'alone'
  return wasStartedUnready(table, seat) ? 'started-unready' : 'between-hands'
}

/** A live table on the game server. The table changes only when a new snapshot is received. */
export function RoomTable({ socket, seat, table, privateSnapshot, isSpectator, isLeaving, closing }: RoomTableProps) {
  const { roomId, playerId: mySeat } = seat
  const { isConnected } = socket
  useRunningMatch(!isRoomMatchOver(table))
  const player = useTablePlayer()
  const { owner } = player
  // Null for a guest, and also for somebody who signed in after taking the seat as a guest. So
  // isSignedIn speaks of the account on the seat, not of the page's login.
  const account = accountAtSeat(table, mySeat, owner)
  const isSignedIn = account !== null

  const stage = BIDDING_PHASES.includes(table.phase) ? 'bidding' : table.phase
  // The key contains the current bid, for example 'FIRST_ASKING 80 true', or 'FIRST_ASKING
  // undefined true' before the first bid. A picked value thus belongs to the bid it was made
  // against.
  const [selectedBidValue, selectBidValue] = useSelection<number>(
    `${table.phase} ${table.currentBid?.value} ${isConnected}`,
  )
  const [pendingTrumpCardId, pickTrumpCard] = useSelection<string>(`${stage} ${isConnected}`)
  // The hand number is part of the key, so a hand marked as read says nothing about the next one.
  const [isHandRead, markHandRead] = useSelection<boolean>(`${table.handNumber} ${table.phase} ${isConnected}`)
  const commands = useTableCommands(socket, (kind) => kind === 'trump' && pickTrumpCard(null))

  const { bubbles, react } = useSeatBubbles(socket, roomId, mySeat)
  const tray = useReactionTray()
  const [isChatOpen, openChat] = useState(false)
  // Kept here because the parts around the table report the count, while the view and the rematch
  // dialog receive it.
  const [unreadChats, setUnreadChats] = useState(0)
  useRoomSounds(socket, table)
  const reward = useRoomReward(table, roomId, mySeat, isSpectator ? null : account)
  const seatRivalries = useSeatRivalries(owner, roomId)
  // Only spectators see how many others are watching.
  const spectators = useSpectatorCount({ authUserId: isSpectator ? owner : null, roomId })
  const voice = useTableVoice(socket, table, mySeat)

  const isGuarded = isLeavingCostly(table, mySeat)
  const leaveConfirmation = useLeaveConfirmation({
    roomId,
    isGuarded,
    isRequested: isLeaving,
    async onLeave() {
      const isGuestAbandon = isGuarded && !isSignedIn
      // The report starts before the seat is given up and is awaited afterwards, so the two
      // overlap. The catch swallows a failed import or report: it must not stop the player from
      // leaving, and no rejection stays unhandled if giveUpSeat throws first.
      const abandonNoted =
        isGuestAbandon && import('./lazyParts').then((later) => later.reportGuestAbandon(roomId)).catch(() => {})
      await giveUpSeat(socket, seat)
      await abandonNoted
    },
  })
  const [isSettingsOpen, setSettingsOpen] = useState(false)
  const openSettings = () => setSettingsOpen(true)
  const closeSettings = () => setSettingsOpen(false)
  // Closes the dialog first, otherwise it would stay open beside the leave confirmation that the
  // second call may bring up. The fallback table uses this function as well.
  const goToSettings = () => {
    closeSettings()
    leaveConfirmation.navigateOrConfirm(currentProduct().routes.settings)
  }

  // Serves the tray at the table and the one beside the result. One reaction closes either.
  const reactOnce = (glyph: string) => {
    tray.close()
    react(glyph)
  }

  const occasion = leaveOccasion(table, mySeat, isSignedIn)
  // CLOSED alone is not enough, because the phase also ends a single hand. For spectators this
  // stays false, so they get neither the rematch dialog nor the level-up overlay, and their tray
  // keeps opening at the table.
  const hasResult = table.phase === 'CLOSED' && isRoomMatchOver(table) && !isSpectator
  const picks = { selectedBidValue, pendingTrumpCardId }
  const { avatarUrl } = player
  const view = useRoomTableView({
    ...{ table, privateSnapshot, mySeat, avatarUrl, ...picks, unreadChats },
    isHandRead: isHandRead ?? false,
    // After the match, the reaction tray opens beside the result instead of at the table.
    isTrayOpen: tray.isOpen && !hasResult,
  })
  // Has to stay below all hooks: React needs the same hooks in the same order on each render, and
  // this return would skip any hook placed after it.
  if (!view)
    return (
      <LazyPart
        code={FALLBACK_TABLE}
        props={{
          ...{ table, privateSnapshot, mySeat },
          connection: connectionLabel(socket.connection),
          error: commands.errorText,
          onSettings: goToSettings,
        }}
      />
    )

  const handlers = buildRoomTableHandlers({
    ...commands.context,
    roomId,
    mySeat,
    publicSnapshot: table,
    privateSnapshot,
    // Reads the pick of this render. The handlers are built anew each time, so one kept from an
    // earlier render would still see the earlier pick. The getter for the bid works the same way.
    getPendingTrumpCardId: () => pendingTrumpCardId,
    setPendingTrumpCardId: pickTrumpCard,
    getSelectedBidValue: () => selectedBidValue,
    setSelectedBidValue: selectBidValue,
    onHandRead: () => markHandRead(true),
    // Does not look at isGuarded, so the dialog is requested even where leaving is free. The
    // occasion then selects the matching text.
    onExitToLobby: () => leaveConfirmation.openDialog(),
    onTapEmote: tray.toggle,
    onSelectReaction: reactOnce,
  })
  const toggleChat = () => openChat(!isChatOpen)
  return (
    <div className="room-table" data-testid="gamepage-room-mode" data-connection={isConnected ? undefined : 'lost'}>
      <TableSettingsControl onSettingsClick={openSettings} />
      {/* Stands before the table, so that a bid is announced before the next player's turn. */}
      <BidAnnouncer socket={socket} table={table} mySeat={mySeat} />
      <TableFrame>
        <HostedTable
          state={view}
          on={{ ...handlers, onOpenSettings: openSettings, onOpenChat: toggleChat }}
          matchRecord={isSpectator ? null : { mode: 'private', matchId: roomId }}
          seatChats={bubbles}
          seatRivalries={seatRivalries}
          {...voice.seats}
          isSpectator={isSpectator}
          otherSpectatorCount={spectators.kind === 'ready' ? Math.max(0, spectators.count - 1) : undefined}
          onSoundToggled={(isOn) => updateMusicPrefs({ muted: !isOn })}
        />
        {hasResult && (
          <>
            <LazyDialog
              code={REMATCH}
              props={{
                ...{ socket, seat, table, reward, isSignedIn, closing, bubbles },
                talk: {
                  isTrayOpen: tray.isOpen,
                  onToggleTray: tray.toggle,
                  onReact: reactOnce,
                  unreadChats,
                  onToggleChat: toggleChat,
                  hasVoices: Object.values(voice.panel.voice.peerStatus).includes('connected'),
                },
              }}
            />
            <PendingLevelUpOverlay waitMs={REWARD_DELAY_MS} />
          </>
        )}
      </TableFrame>
      <AroundTable
        socket={socket}
        seat={seat}
        table={table}
        view={view}
        hasResult={hasResult}
        hasClosed={closing !== null}
        errorText={commands.errorText}
        voice={voice}
        chat={{ isOpen: isChatOpen, onOpenChange: openChat, onUnreadChange: setUnreadChats }}
      />
      {isSettingsOpen && (
        <LazyDialog
          code={SETTINGS}
          onDismiss={closeSettings}
          props={{
            onClose: closeSettings,
            loss: SEAT_TEXTS[occasion],
            onAllSettings: goToSettings,
          }}
        />
      )}
      {leaveConfirmation.dialog.open && (
        <LazyDialog
          code={LEAVE_DIALOG}
          onDismiss={leaveConfirmation.dialog.onStay}
          props={{
            ...leaveConfirmation.dialog,
            occasion: leaveConfirmation.joinsFriend ? 'joins-friend' : occasion,
          }}
        />
      )}
    </div>
  )
}
