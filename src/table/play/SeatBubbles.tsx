/*
 * Turns bot quips and chat entries into bubbles at the seats and hands the same messages to the
 * screen reader announcer. A quip hides itself after `BOT_QUIP_MS`, while a chat bubble stays as
 * long as its entry is in `chats`.
 */
import type { SeatId } from '../../engine/rules/seats'
import type { TableSeat } from '../../engine/view/tableView'
import { useTimePassed } from '../cinematics/useTimePassed'
import { SeatBubble } from '../seats/SeatBubble'
import { BOT_QUIP_MS } from './botQuips'
import { MessageAnnouncer } from './MessageAnnouncer'
import type { TableTransitions } from './tableTransitions'

/** A chat message or reaction at a seat. The page decides how long it is shown. */
export interface SeatChatEntry {
  readonly playerId: SeatId
  readonly text?: string
  /**
   * If both are set, the announcer reads the reaction instead of the text.
   */
  readonly reactionGlyph?: string
  /** A unique key for React. */
  readonly key: string
}

interface SeatBubblesProps {
  seats: readonly TableSeat[]
  quips: TableTransitions['quips']
  chats?: readonly SeatChatEntry[]
}

/** The speech bubbles of all players. */
export function SeatBubbles({ seats, quips, chats = [] }: SeatBubblesProps) {
  const botMessages = seats.flatMap(({ id }) => {
    const quip = quips[id]
    // The key contains the count, for example `P2 3`, so the next quip is announced even if its
    // text is the same.
    return quip ? [{ playerId: id, text: quip.text, key: `${id} ${quip.count}` }] : []
  })
  return (
    <>
      <MessageAnnouncer seats={seats} messages={[...botMessages, ...chats]} />
      {seats.map((seat) => {
        const quip = quips[seat.id]
        // A new count mounts a new bubble, which restarts its time.
        return quip && <BotQuip key={`${seat.id} ${quip.count}`} seat={seat} text={quip.text} />
      })}
      {chats.map(({ playerId, key, text, reactionGlyph }) => {
        // A message from an unknown seat gets no bubble, but is still announced with the player id
        // as its sender.
        const seat = seats.find(({ id }) => id === playerId)
        return (
          seat && (
            <SeatBubble
              key={key}
              position={seat.position}
              seatId={playerId}
              text={text}
              reactionGlyph={reactionGlyph}
            />
          )
        )
      })}
    </>
  )
}

function BotQuip({ seat, text }: { seat: TableSeat; text: string }) {
  const isOver = useTimePassed(BOT_QUIP_MS)
  return isOver ? null : <SeatBubble position={seat.position} seatId={seat.id} text={text} />
}
