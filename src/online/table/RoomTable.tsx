import { useState } from 'react'
import { LevelUpMoment } from '../../economy/levelUp/LevelUpMoment'
import type { SeatId } from '../../engine/rules/seats'
import { isRoomMatchOver } from '../../engine/view/roomScorecard'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { ServerRefusal } from '../../engine/wire/serverFrames'
import { LateDialog, LatePart, lateCode, usePrepared } from '../../shell/controls/LatePart'
import { updateMusicPrefs } from '../../shell/music/musicPrefs'
import { currentProduct } from '../../shell/product/product'
import { HostedTable } from '../../table/frame/HostedTable'
import { TableFrame } from '../../table/frame/TableFrame'
import { useTablePlayer } from '../../table/frame/useTablePlayer'
import { useSpectatorCount } from '../figures/useSpectatorCount'
import { giveUpSeat } from '../room/giveUpSeat'
import type { HeldSeat } from '../room/privateRoomSession'
import { buildRoomTableHandlers } from '../room/roomTableHandlers'
import { useTableCommands } from '../room/useTableCommands'
import { connectionLabel } from '../socket/connectionStatus'
import type { GameSocket } from '../socket/useGameSocket'
import { useTableVoice } from '../voice/useTableVoice'
import { AroundTable } from './AroundTable'
import type { LeaveOccasion } from './leaveTexts'
import { accountAtSeat, humanSeatCount, isLeavingCostly, isTakenAlong } from './roomResult'
import { TableSettingsControl } from './TableControls'
import { useDeparture } from './useDeparture'
import { usePick } from './usePick'
import { useReactionTray } from './useReactionTray'
import { useRoomReward } from './useRoomReward'
import { useRoomSounds } from './useRoomSounds'
import { useRoomTableView } from './useRoomTableView'
import { useSeatBubbles } from './useSeatBubbles'
import { useSeatRivalries } from './useSeatRivalries'

const REMATCH = lateCode(() => import('./laterParts').then((m) => m.Rematch))
const LEAVE = lateCode(() => import('./laterParts').then((m) => m.LeaveMatchConfirm))
const FALLBACK = lateCode(() => import('./FallbackTable').then((m) => m.FallbackTable))
const SETTINGS = lateCode(() => import('../../table/settings/TableSettings').then((m) => m.TableSettings))
const LATER = [LEAVE, REMATCH, SETTINGS]

interface RoomTableProps {
  socket: GameSocket
  seat: HeldSeat
  table: RoomPublicSnapshot
  own: RoomPrivateSnapshot | null
  isSpectator: boolean
  /** True if "back" was pressed while the table was loading. */
  isLeaving: boolean
  /** The reason why the table has closed after the match. */
  closing: ServerRefusal | null
}

/** The delay before the rewards are shown, so that the player can read the result first. */
const RESULT_READ_MS = 3000

const BIDDING = ['FIRST_ASKING', 'FIRST_ASKING_COMPLETE']

function leaveOccasion(table: RoomPublicSnapshot, seat: SeatId, isSignedIn: boolean): LeaveOccasion {
  if (isLeavingCostly(table, seat)) return isSignedIn ? 'running' : 'running-guest'
  if (table.phase === 'CLOSED' && isRoomMatchOver(table)) return 'match-over'
  if (humanSeatCount(table) < 2) return 'alone'
  return isTakenAlong(table, seat) ? 'taken-along' : 'between-hands'
}

/** A live table on the game server. The table changes only when a new snapshot is received. */
export function RoomTable({ socket, seat, table, own, isSpectator, isLeaving, closing }: RoomTableProps) {
  const { roomId, playerId: mySeat } = seat
  const { isConnected } = socket
  usePrepared(LATER)
  const player = useTablePlayer()
  const { owner } = player
  const account = accountAtSeat(table, mySeat, owner)
  const isSignedIn = account !== null

  const stage = BIDDING.includes(table.phase) ? 'bidding' : table.phase
  const [selectedBidValue, selectBidValue] = usePick<number>(`${table.phase} ${table.currentBid?.value} ${isConnected}`)
  const [pendingTrumpCardId, pickTrumpCard] = usePick<string>(`${stage} ${isConnected}`)
  const [isHandRead, markHandRead] = usePick<boolean>(`${table.handNumber} ${table.phase} ${isConnected}`)
  const commands = useTableCommands(socket, (kind) => kind === 'trump' && pickTrumpCard(null))

  const { bubbles, react } = useSeatBubbles(socket, roomId, mySeat)
  const tray = useReactionTray()
  const [isChatOpen, openChat] = useState(false)
  const [unreadChats, setUnreadChats] = useState(0)
  useRoomSounds(socket, table)
  const reward = useRoomReward(table, roomId, mySeat, isSpectator ? null : account)
  const seatRivalries = useSeatRivalries(owner, roomId)
  const spectators = useSpectatorCount({ authUserId: owner, roomId })
  const voice = useTableVoice(socket, table, mySeat)

  const isGuarded = isLeavingCostly(table, mySeat)
  const departure = useDeparture({
    isGuarded,
    isWanted: isLeaving,
    async onLeave() {
      const isNoted = isGuarded && !isSignedIn
      const noted = isNoted && import('./laterParts').then((later) => later.noteGuestAbandon(roomId)).catch(() => {})
      await giveUpSeat(socket, seat)
      await noted
    },
  })
  const [isSettingsOpen, setSettingsOpen] = useState(false)
  const openSettings = () => setSettingsOpen(true)
  const closeSettings = () => setSettingsOpen(false)
  const goToSettings = () => {
    closeSettings()
    departure.goOrAsk(currentProduct().routes.settings)
  }

  const reactOnce = (glyph: string) => {
    tray.close()
    react(glyph)
  }

  const hasResult = table.phase === 'CLOSED' && isRoomMatchOver(table) && !isSpectator
  const picks = { selectedBidValue, pendingTrumpCardId }
  const { avatarUrl } = player
  const view = useRoomTableView({
    ...{ table, own, mySeat, avatarUrl, ...picks, unreadChats },
    isHandRead: isHandRead ?? false,
    // Beside the result of a match the reactions open in another place.
    isTrayOpen: tray.isOpen && !hasResult,
  })
  if (!view)
    return (
      <LatePart
        code={FALLBACK}
        props={{
          ...{ table, own, mySeat },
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
    privateSnapshot: own,
    getPendingTrumpCardId: () => pendingTrumpCardId,
    setPendingTrumpCardId: pickTrumpCard,
    getSelectedBidValue: () => selectedBidValue,
    setSelectedBidValue: selectBidValue,
    onHandRead: () => markHandRead(true),
    onExitToLobby: () => departure.ask(),
    onTapEmote: tray.toggle,
    onSelectReaction: reactOnce,
  })
  const toggleChat = () => openChat(!isChatOpen)
  return (
    <div className="room-table" data-testid="gamepage-room-mode" data-line={isConnected ? undefined : 'lost'}>
      <TableSettingsControl onSettingsClick={openSettings} />
      <TableFrame>
        <HostedTable
          state={view}
          on={{ ...handlers, onOpenSettings: openSettings, onOpenChat: toggleChat }}
          matchRecord={isSpectator ? null : { mode: 'private', matchId: roomId }}
          seatChats={bubbles}
          seatRivalries={seatRivalries}
          {...voice.seats}
          isSpectator={isSpectator}
          otherSpectatorCount={
            spectators.kind === 'ready' ? Math.max(0, spectators.count - (isSpectator ? 1 : 0)) : undefined
          }
          onSoundToggled={(isOn) => updateMusicPrefs({ muted: !isOn })}
        />
        {hasResult && (
          <>
            <LateDialog
              code={REMATCH}
              props={{
                ...{ socket, seat, table, reward, isSignedIn, closing, bubbles },
                talk: {
                  isTrayOpen: tray.isOpen,
                  onToggleTray: tray.toggle,
                  onReact: reactOnce,
                  unreadChats,
                  onToggleChat: toggleChat,
                },
              }}
            />
            <LevelUpMoment waitMs={RESULT_READ_MS} />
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
        <LateDialog
          code={SETTINGS}
          onDismiss={closeSettings}
          props={{
            onClose: closeSettings,
            loss: isGuarded ? 'Going there leaves this match.' : 'Your seat is kept for you.',
            onAllSettings: goToSettings,
          }}
        />
      )}
      {departure.dialog.open && (
        <LateDialog
          code={LEAVE}
          onDismiss={departure.dialog.onStay}
          props={{ ...departure.dialog, occasion: leaveOccasion(table, mySeat, isSignedIn) }}
        />
      )}
    </div>
  )
}
