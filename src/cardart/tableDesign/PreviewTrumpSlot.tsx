/*
 * Shows the trump card, either face down under a lock or face up with its suit symbol. The state
 * alone decides which, so suit and rank have no effect while the slot is closed.
 */
import type { Rank } from '../../engine/rules/cards'
import type { SuitLetter } from '../suitLetters'
import { TableCard } from '../TableCard'
import { PreviewLock } from './PreviewLock'
import { PreviewSuit } from './PreviewSuit'
import './PreviewTrumpSlot.css'

const SLOT_CARD_WIDTH = 92

interface PreviewTrumpSlotProps {
  state?: 'closed' | 'open'
  suit?: SuitLetter
  rank?: Rank
}

/**
 * An open slot without a suit and rank shows the king of spades.
 */
export function PreviewTrumpSlot({ state = 'closed', suit = 'S', rank = 'K' }: PreviewTrumpSlotProps) {
  return (
    <div className="vp-trump" data-testid="v304-trump-slot" data-state={state}>
      <span className="vp-caption">TRUMP · {state === 'closed' ? 'CLOSED' : 'OPEN'}</span>
      {state === 'closed' ? <LockedCard /> : <TableCard rank={rank} suit={suit} width={SLOT_CARD_WIDTH} />}
      {state === 'open' && <PreviewSuit suit={suit} />}
    </div>
  )
}

/**
 * width resizes the card but not the lock, which keeps its default size.
 */
export function LockedCard({ width = SLOT_CARD_WIDTH }: { width?: number }) {
  return (
    <span className="vp-locked">
      <TableCard back width={width} />
      <PreviewLock />
    </span>
  )
}
