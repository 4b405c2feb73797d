import { type CSSProperties, useEffect, useRef } from 'react'
import { useCx } from '../profile/useCx'
import { useStageFlag } from '../stage/stageFlags'
import { FAN_RADIUS } from '../stage/tableGeometry'

export interface VisibleReason {
  readonly text: string
  readonly cardId: string
  /** Incremented with each attempt to play an unplayable card, which shows the bubble again. */
  readonly count: number
}

const SHOWN_MS = 2200
/** The maximum sideways shift in px. It keeps the bubble above the fan when the card is at one end. */
const MAX_SHIFT = 90

interface UnplayableBubbleProps {
  reason: VisibleReason
  /** The angle of the card in the fan. */
  angle: number
  onHidden: () => void
}

/** Explains above a card why it cannot be played. */
export function UnplayableBubble({ reason, angle, onHidden }: UnplayableBubbleProps) {
  const cx = useCx()
  useStageFlag('refusal')
  const hide = useRef(onHidden)
  hide.current = onHidden
  useEffect(() => {
    const timer = setTimeout(() => hide.current(), SHOWN_MS)
    return () => clearTimeout(timer)
  }, [])
  const shift = Math.sin((angle * Math.PI) / 180) * FAN_RADIUS
  const style: CSSProperties = { marginLeft: Math.max(-MAX_SHIFT, Math.min(MAX_SHIFT, shift)) }
  return (
    <p className={cx('pt-refusal pt-paper')} style={style} role="status" data-testid="hand-refusal">
      {reason.text}
    </p>
  )
}
