/*
 * Renders what surrounds an online table: notices, chat, voice, connection state and the last
 * error. It keeps no state of its own apart from the connection label. The socket supplies the
 * chat log and the connection, the snapshot supplies names and notices, and the parent passes in
 * voice, the open state of the chat and the two flags for a finished match and a closed table.
 * Those flags work separately: a result hides the game notices, while closing ends the chat and
 * removes voice unless a call is still connected.
 */
import type { ComponentProps } from 'react'
import { isRoomMatchOver } from '../../engine/view/roomScorecard'
import type { TableView } from '../../engine/view/tableView'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { LazyExtra } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { TableNotices } from '../../table/frame/TableNotices'
import { CARD_POINTS_CHIP } from '../../table/practice/cardPointsChip'
import { LazyChat } from '../chat/LazyChat'
import { SERVER_ERROR_MESSAGES } from '../room/errorTexts'
import type { StoredSeat } from '../room/privateRoomSession'
import { useConnectionLabel } from '../socket/useConnectionLabel'
import type { GameSocket } from '../socket/useGameSocket'
import type { TableVoice } from '../voice/useTableVoice'
import { VoicePanel } from '../voice/VoicePanel'
import { ConnectionNotice } from './ConnectionNotice'
import './AroundTable.css'

/**
 * Created once outside the component, so that each render passes the same value to `LazyExtra`.
 */
const LEAVING_COST = lazyComponent(() => import('../leavingCost/LeavingCostNotice').then((m) => m.LeavingCostNotice))

interface AroundTableProps {
  socket: GameSocket
  seat: StoredSeat
  table: RoomPublicSnapshot
  view: TableView
  /** True after the match, when only chat and voice are shown beside the result. */
  hasResult: boolean
  /** True once the table has closed. */
  hasClosed: boolean
  /** The error of the last command. */
  errorText: string | null
  voice: TableVoice
  /**
   * The parent controls whether the chat is open and hears about unread messages. The other chat
   * props are filled in below.
   */
  chat: Pick<ComponentProps<typeof LazyChat>, 'isOpen' | 'onOpenChange' | 'onUnreadChange'>
}

/** The controls and notices around an online table. */
export function AroundTable(props: AroundTableProps) {
  const { socket, seat, table, view, hasResult, hasClosed, errorText, voice, chat } = props
  const { chatLog, sendChat, isConnected } = socket
  // This label can stay "Offline" during a quick retry. Whether the chat is disabled and which
  // notice is shown depends on `isConnected` instead.
  const connection = useConnectionLabel(socket.connection)
  // Voice calls run from browser to browser and continue after the table has closed, but nobody can join them any more.
  const hasVoice = !hasClosed || Object.values(voice.panel.voice.peerStatus).includes('connected')
  // The connection notice takes the place of the leaving cost, so the two are never shown
  // together, and a result hides both. The error container stays mounted while it is empty,
  // because screen readers announce changes inside a live region that already exists. `||
  // undefined` leaves `data-calm` out, where `false` would be written as the text "false".
  return (
    <>
      <TableNotices
        seats={view.seats}
        trumpOpening={table.trumpOpeningNotice ?? null}
        bidResult={table.bidResultNotice ?? null}
      />
      {!hasResult && <LazyExtra code={CARD_POINTS_CHIP} props={{}} />}
      <LazyChat
        {...chat}
        {...{ chatLog, sendChat }}
        roomId={table.roomId}
        localPlayerId={seat.playerId}
        disabled={!isConnected}
        hasEnded={hasClosed}
        seatNames={Object.fromEntries(table.players.map((player) => [player.playerId, player.displayName]))}
      />
      {hasVoice && <VoicePanel {...voice.panel} />}
      {hasResult ? null : isConnected ? (
        !isRoomMatchOver(table) && <LazyExtra code={LEAVING_COST} props={{ roomId: table.roomId }} />
      ) : (
        <ConnectionNotice connection={connection} />
      )}
      <div className="table-error" role="status" aria-live="polite">
        {errorText && (
          <span
            data-testid="gprm-pt-error-toast"
            data-calm={errorText === SERVER_ERROR_MESSAGES.STALE_TURN || undefined}
          >
            {errorText}
          </span>
        )}
      </div>
    </>
  )
}
