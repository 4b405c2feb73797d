import type { SeatId } from '../../engine/rules/seats'
import type { TableSeat } from '../../engine/view/tableView'
import { useTimePassed } from '../cinematics/useTimePassed'
import { LiveRegion } from '../frame/LiveRegion'
import { SeatBubble } from '../seats/SeatBubble'
import { BOT_QUIP_MS } from './botQuips'
import type { TableTransitions } from './tableTransitions'

/** A chat message or reaction at a seat. The page decides how long it is shown. */
export interface SeatChatEntry {
  readonly playerId: SeatId
  readonly text?: string
  readonly reactionGlyph?: string
  /** A unique key for React. */
  readonly key: string
}

interface SeatBubblesProps {
  seats: readonly TableSeat[]
  quips: TableTransitions['quips']
  chats?: readonly SeatChatEntry[]
}

/** Returns the other players' new messages, each with its sender. */
function newMessages(before: SeatBubblesProps | null, { seats, quips, chats = [] }: SeatBubblesProps): string[] {
  return seats.flatMap(({ id, name, isLocalPlayer }) => {
    const quip = quips[id]
    const texts = chats
      .filter(({ playerId, key }) => playerId === id && !before?.chats?.some((chat) => chat.key === key))
      .map(({ text, reactionGlyph }) => reactionGlyph ?? text)
    if (quip && quip.count !== before?.quips[id]?.count) texts.push(quip.text)
    return isLocalPlayer ? [] : texts.map((text) => `${name || id}: ${text}`)
  })
}

/** The speech bubbles of all players. */
export function SeatBubbles(props: SeatBubblesProps) {
  const { seats, quips, chats = [] } = props
  return (
    <>
      <LiveRegion state={props} announcementsFor={newMessages} label="Messages" testId="message-words" />
      {seats.map((seat) => {
        const quip = quips[seat.id]
        return quip && <BotQuip key={`${seat.id} ${quip.count}`} seat={seat} text={quip.text} />
      })}
      {chats.map(({ playerId, key, text, reactionGlyph }) => {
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
