import { TableCard } from '../TableCard'
import type { PreviewCard } from './previewCards'
import type { PreviewPosition } from './previewPlayers'
import './PreviewTrickCard.css'

/** A card played to the trick, on its player's side of the table. */
export function PreviewTrickCard({ rank, suit, position }: PreviewCard & { position: PreviewPosition }) {
  return (
    <span className="vp-trick-card" data-testid={`v304-trick-${position}`} data-pos={position}>
      <TableCard rank={rank} suit={suit} width={130} />
    </span>
  )
}
