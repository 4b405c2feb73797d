/*
 * Draws a sceptre around a local origin on its shaft, which the caller places at (x, y). The
 * ornament reaches 45 units above that point and the foot 21.5 below it, so with y at 100 it spans
 * 55 to 121.5.
 */
import type { ReactNode } from 'react'
import type { SuitArt } from './courtArt'
import { SuitGem } from './SuitGem'

interface SceptreProps {
  suit: SuitArt
  x: number
  y: number
  /** The hand and sleeve that hold the sceptre, painted on top of it. */
  children?: ReactNode
}

/**
 * The shaft is one line stroked twice, 2.1 wide in ink and 1.6 in the accent colour, which leaves
 * a 0.25 ink edge on each side.
 */
export function Sceptre({ suit, x, y, children }: SceptreProps) {
  const { accent, ink } = suit
  return (
    <g transform={`translate(${x} ${y})`}>
      <path d="M0 -34V16" stroke={ink} strokeWidth={2.1} />
      <path d="M0 -34V16" stroke={accent} strokeWidth={1.6} />
      <path d="M-.5 -34V16" stroke="#fff" strokeWidth={0.3} opacity={0.4} />
      <circle cy={-36} r={3.2} fill={accent} stroke={ink} strokeWidth={0.4} />
      <circle cy={-36} r={2.6} fill="none" stroke={ink} strokeWidth={0.3} opacity={0.5} />
      <SuitGem suit={suit} accent={accent} ink={ink} x={0} y={-36} size={1.6} />
      <path d="M0 -40L-2.2 -42.5 0 -45 2.2 -42.5Z" fill={accent} stroke={ink} strokeWidth={0.3} />
      <rect x={-1.6} width={3.2} height={3} fill={ink} />
      <rect x={-1.6} width={3.2} height={0.8} fill={accent} opacity={0.7} />
      <rect x={-1.6} y={2.2} width={3.2} height={0.8} fill={accent} opacity={0.45} />
      <path d="M0 16L-1.8 19 0 21.5 1.8 19Z" fill={accent} />
      {children}
    </g>
  )
}
