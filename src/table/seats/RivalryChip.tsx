/*
 * Turns a finished head-to-head result into a small score chip, and renders nothing for the other
 * states or when no match has been counted. The same comparison of wins sets both the highlight
 * and the `data-you-lead` attribute.
 */
import type { SeatId } from '../../engine/rules/seats'
import type { HeadToHeadState } from './headToHead'
import './RivalryChip.css'

interface RivalryChipProps {
  state: HeadToHeadState
  opponentLabel: string
  seatId: SeatId
}

const MAX_NAME_LENGTH = 8

/** Shows how many matches the player and this opponent have won against each other. */
export function RivalryChip({ state, opponentLabel, seatId }: RivalryChipProps) {
  // The kind is tested first, because `total` and the wins exist only in the `ready` state.
  if (state.kind !== 'ready' || state.total <= 0) return null
  const { myWins, opponentWins } = state
  // 3 wins to 1 give "ahead", 1 to 3 "behind" and 2 to 2 "even". Only "ahead" is highlighted.
  const lead = myWins > opponentWins ? 'ahead' : opponentWins > myWins ? 'behind' : 'even'
  return (
    <span
      className={lead === 'ahead' ? 'rvchip v-awaits' : 'rvchip'}
      data-testid={`rivalry-chip-${seatId}`}
      data-you-lead={lead}
      title={`Head to head vs ${opponentLabel} — last 30 days`}
    >
      <span className="rvchip__side" role="img" aria-label="Your wins">
        YOU <b>{myWins}</b>
      </span>
      <span aria-hidden="true">·</span>
      <span className="rvchip__side" role="img" aria-label={`${opponentLabel} wins`}>
        <b>{opponentWins}</b> {opponentLabel.slice(0, MAX_NAME_LENGTH).toUpperCase()}
      </span>
      <span className="rvchip__span">30D</span>
    </span>
  )
}
