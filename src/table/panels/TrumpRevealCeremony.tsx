/*
 * Covers the table with the revealed trump suit while it is mounted, and sets the stage flag for
 * the reveal during that time. The suit decides the glyph, the color class and the heading, and
 * the final trick has its own wording. Below the heading, a row shows the opening card and the
 * trump card as tiles, merged into one tile if they are the same card. Without either card the row
 * is left out.
 */
import { SUIT_GLYPHS, SUIT_IS_RED, SUIT_NAMES } from '../../engine/rules/cards'
import type { TableRevealCeremony } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { useStageFlag } from '../stage/stageFlags'
import { TrumpRevealCardTile } from './TrumpRevealCardTile'
import './TrumpRevealCeremony.css'

interface TrumpRevealCeremonyProps extends TableRevealCeremony {
  /** True if the local player owned the trump card. */
  isMine?: boolean
  /** The name of the player who owned the trump card. Without it, the id of the seat is shown. */
  ownerName?: string
}

/** Shows the trump card that was just revealed, and the card with which it was revealed. */
export function TrumpRevealCeremony(props: TrumpRevealCeremonyProps) {
  const { suit, isFinalTrick, trumpCard, openingCard } = props
  const cx = useCx()
  useStageFlag('reveal')
  // Cards are compared by id, not by rank and suit. The check for undefined matters when both
  // cards are missing: the two undefined ids would otherwise count as equal.
  const isSameCard = openingCard !== undefined && openingCard.id === trumpCard?.id
  return (
    <div
      className={cx('pt-reveal pt-veiled')}
      role="status"
      aria-live="off"
      data-testid="trump-reveal-ceremony"
      data-suit={suit}
      data-final-trick={isFinalTrick}
      data-has-opening-card={openingCard !== undefined}
      data-has-trump-card={trumpCard !== undefined}
      data-same-card={isSameCard}
    >
      <div className={cx('pt-reveal__card')}>
        <p>{isFinalTrick ? 'Final Trick' : 'Trump Revealed'}</p>
        <span className={cx('pt-reveal__suit', SUIT_IS_RED[suit] && 'pt-red')}>{SUIT_GLYPHS[suit]}</span>
        <h2>{isFinalTrick ? `Closed trump revealed — ${SUIT_NAMES[suit]}` : `${SUIT_NAMES[suit]} is now trump`}</h2>
        {(openingCard || trumpCard) && <CardRow {...props} isSameCard={isSameCard} />}
      </div>
    </div>
  )
}

function CardRow(props: TrumpRevealCeremonyProps & { isSameCard: boolean }) {
  const { trumpCard, openingCard, isMine, isSameCard } = props
  // An empty `ownerName` also falls through to the seat id, because `||` skips empty strings.
  const owner = isMine ? 'You' : props.ownerName || props.trumpOwner
  const cx = useCx()
  // `isSameCard` already implies a trump card, but the second check is what lets TypeScript treat
  // `trumpCard` as defined.
  if (isSameCard && trumpCard) {
    const label = owner ? `${owner} · Opening card · Trump card` : 'Opening card · Trump card'
    return (
      <div className={cx('pt-reveal__row')} data-testid="trump-reveal-cards">
        <TrumpRevealCardTile label={label} card={trumpCard} testId="trump-reveal-combined-card" />
      </div>
    )
  }
  return (
    <div className={cx('pt-reveal__row')} data-testid="trump-reveal-cards">
      {openingCard && (
        <TrumpRevealCardTile label="Opening card" card={openingCard} testId="trump-reveal-opening-card" />
      )}
      {trumpCard && (
        <TrumpRevealCardTile
          label={isMine ? 'Your trump card' : owner ? `${owner}'s trump card` : 'Trump card'}
          card={trumpCard}
          testId="trump-reveal-trump-card"
        />
      )}
    </div>
  )
}
