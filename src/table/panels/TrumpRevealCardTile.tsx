/*
 * Draws one card face, its rank followed by the suit glyph, and then a caption. The caption has to
 * stay the last child element, because the tests read it through `lastElementChild`.
 */
import { SUIT_GLYPHS, SUIT_IS_RED } from '../../engine/rules/cards'
import type { CardView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'

interface TrumpRevealCardTileProps {
  label: string
  card: CardView
  testId: string
}

export function TrumpRevealCardTile({ label, card, testId }: TrumpRevealCardTileProps) {
  const cx = useCx()
  return (
    <div className={cx('pt-reveal-tile')} data-testid={testId} data-rank={card.rank} data-suit={card.suit}>
      <span className={cx('pt-reveal-tile__face', SUIT_IS_RED[card.suit] && 'pt-red-ink')}>
        {card.rank}
        <i>{SUIT_GLYPHS[card.suit]}</i>
      </span>
      <span>{label}</span>
    </div>
  )
}
