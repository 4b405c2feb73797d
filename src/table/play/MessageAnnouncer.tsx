import type { TableSeat } from '../../engine/view/tableView'
import { LiveRegion } from '../frame/LiveRegion'
import type { SeatChatEntry } from './SeatBubbles'

interface MessageAnnouncerProps {
  seats: readonly Pick<TableSeat, 'id' | 'name' | 'isLocalPlayer'>[]
  /** The messages and reactions that are currently shown. */
  messages: readonly SeatChatEntry[]
}

/** Announces the other players' messages and reactions to screen readers, each with its sender. */
export function MessageAnnouncer(props: MessageAnnouncerProps) {
  return <LiveRegion state={props} announcementsFor={newMessages} label="Messages" testId="message-words" />
}

function newMessages(before: MessageAnnouncerProps | null, { seats, messages }: MessageAnnouncerProps): string[] {
  return messages
    .filter(({ key }) => !before?.messages.some((message) => message.key === key))
    .flatMap(({ playerId, text, reactionGlyph }) => {
      const sender = seats.find(({ id }) => id === playerId)
      return sender?.isLocalPlayer ? [] : [`${sender?.name || playerId}: ${reactionGlyph ?? text}`]
    })
}
