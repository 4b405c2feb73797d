/*
 * Draws a card with a back and a face at the reveal centre and passes its path to the stylesheet
 * as offsets. A timer ends the flight: the component then renders nothing and its stage flag turns
 * false.
 */
import type { CSSProperties } from 'react'
import { toSuitLetter } from '../../cardart/suitLetters'
import { TableCard } from '../../cardart/TableCard'
import { useTimePassed } from '../cinematics/useTimePassed'
import { useCx } from '../profile/useCx'
import { useStageFlag } from '../stage/stageFlags'
import { FLIGHT_CARD_WIDTH, REVEAL_CENTRE } from '../stage/tableGeometry'
import type { TrumpRevealFlight } from './tableTransitions'
import './TrumpFlight.css'

const FLIGHT_MS = 720

/** The animation of a hidden trump card that turns over and moves to the trick or the hand. */
export function TrumpFlight({ card, to, kind }: TrumpRevealFlight) {
  const cx = useCx()
  const isOver = useTimePassed(FLIGHT_MS)
  // This has to stay above the early return: hooks must run in each render, and this call passes
  // false once the time is over.
  useStageFlag('flight', !isOver)
  if (isOver) return null
  // The offsets are relative to the start: from x 200 to x 260 gives 60px.
  const flightStyle: CSSProperties & Record<`--${string}`, string> = {
    left: REVEAL_CENTRE.x,
    top: REVEAL_CENTRE.y,
    '--trf-to-dx': `${to.x - REVEAL_CENTRE.x}px`,
    '--trf-to-dy': `${to.y - REVEAL_CENTRE.y}px`,
  }
  return (
    <div
      className={cx('pt-trump-flight')}
      style={flightStyle}
      data-testid="trump-reveal-flight"
      data-flight={kind}
      aria-hidden="true"
    >
      <div className={cx('pt-trump-flight__card')}>
        <TableCard back width={FLIGHT_CARD_WIDTH} />
        <TableCard rank={card.rank} suit={toSuitLetter(card.suit)} width={FLIGHT_CARD_WIDTH} />
      </div>
    </div>
  )
}
