/*
 * Draws one chip with three cells: bid, trump and trick. The chip turns the table state into cell
 * content or a falsy value, and `PhaseCell` shows a placeholder for the falsy ones. Trump has two
 * placeholders, because a suit that is closed differs from one that does not exist yet.
 */
import type { ReactNode } from 'react'
import { SUIT_GLYPHS, SUIT_IS_RED, SUIT_NAMES } from '../../engine/rules/cards'
import type { TableBid, TableTrump } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { memoByContent } from '../stage/memoByContent'
import './hud.css'

interface HudPhaseChipProps {
  bid: TableBid | null
  trump: TableTrump | null
  trickNo: number
  totalTricks: number
}

/** Shows the highest bid, the trump suit and the number of the current trick. */
export const HudPhaseChip = memoByContent(function HudPhaseChip(props: HudPhaseChipProps) {
  const { bid, trump, trickNo, totalTricks } = props
  const cx = useCx()
  // The suit is drawn only if trump is open or revealed, so a suit that is present in the data
  // while trump is closed stays off the screen. Before the first trick, `trickNo > 0` gives false
  // and the cell shows a dash; trick 3 of 8 reads "3 / 8".
  return (
    <div className={cx('pt-hud-chip pt-plate pt-phase-chip')} data-testid="chip-phase" translate="no">
      <PhaseCell name="bid" label="Bid">
        {bid?.value}
      </PhaseCell>
      <PhaseCell name="trump" label="Trump" isHidden={trump !== null && trump.mode === 'CLOSED' && !trump.revealed}>
        {trump?.suit && (trump.mode === 'OPEN' || trump.revealed) && (
          <span
            className={cx('pt-phase-chip__suit', SUIT_IS_RED[trump.suit] && 'pt-red')}
            role="img"
            aria-label={SUIT_NAMES[trump.suit]}
          >
            {SUIT_GLYPHS[trump.suit]}
          </span>
        )}
      </PhaseCell>
      <PhaseCell name="trick" label="Trick">
        {trickNo > 0 && `${trickNo} / ${totalTricks}`}
      </PhaseCell>
    </div>
  )
})

interface PhaseCellProps {
  name: string
  label: string
  /**
   * Has an effect only when the cell has no children: it swaps the dash for the padlock.
   */
  isHidden?: boolean
  children?: ReactNode
}

function PhaseCell({ name, label, isHidden, children }: PhaseCellProps) {
  const cx = useCx()
  // The test is for truthiness, so null, undefined, false and 0 all lead to the dimmed
  // placeholder.
  return (
    <div className={cx('pt-phase-chip__cell')} data-testid={`chip-${name}`}>
      <span className={cx('pt-phase-chip__label')}>{label}</span>
      {children ? (
        <span className={cx('pt-phase-chip__value')}>{children}</span>
      ) : (
        <span className={cx('pt-phase-chip__value pt-phase-chip__value--dim')}>{isHidden ? <Closed /> : '—'}</span>
      )}
    </div>
  )
}

/** Shows that the trump suit is hidden, as a padlock with the word "closed". Screen readers read "— (closed)". */
function Closed() {
  const cx = useCx()
  return (
    <span className={cx('pt-phase-chip__closed')}>
      <svg viewBox="0 0 13 15" aria-hidden="true">
        <path d="M3.500 7V4.500a3 3 0 0 1 6 0V7" />
        <rect x={1.5} y={7} width={10} height={7} rx={1.5} stroke="none" />
      </svg>
      <span className="v-unseen">— (</span>
      <span>closed</span>
      <span className="v-unseen">)</span>
    </span>
  )
}
