/*
 * Shows either a reaction or a chat text at a seat, and nothing if both are missing or empty. The
 * choice also sets the class and the test id of the bubble.
 */
import type { SeatId } from '../../engine/rules/seats'
import type { TablePosition } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { memoByContent } from '../stage/memoByContent'
import './SeatBubble.css'

interface SeatBubbleProps {
  position: TablePosition
  seatId: SeatId
  text?: string
  reactionGlyph?: string
}

/** A message or reaction at a seat. `MessageAnnouncer` announces it to screen readers, with its sender. */
export const SeatBubble = memoByContent(function SeatBubble(props: SeatBubbleProps) {
  const { position, seatId, text, reactionGlyph } = props
  const cx = useCx()
  // A reaction wins if both are given: the text is then not rendered. The hook above has to stay
  // before this return, because hooks must run in the same order on every render.
  if (!reactionGlyph && !text) return null
  return (
    <div
      className={cx('pt-bubble pt-paper', reactionGlyph && 'pt-bubble--reaction')}
      data-testid={`seat-${reactionGlyph ? 'reaction' : 'chat'}-bubble-${seatId}`}
      data-seat-position={position}
      translate="no"
      data-glyph={reactionGlyph || undefined}
      role="status"
      aria-live="off"
    >
      {reactionGlyph || <span className={cx('pt-bubble__text')}>{text}</span>}
    </div>
  )
})
