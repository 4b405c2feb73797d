/*
 * Draws an upright sword around a local origin at the crossguard, which the caller places at (x,
 * y). Blade, children and hilt are painted in that order, so the arm covers the blade while the
 * guard, grip and pommel stay in front of it.
 */
import type { ReactNode } from 'react'
import { HIGHLIGHT_CREAM, type SuitArt } from './courtArt'
import { SuitGem } from './SuitGem'

/**
 * The blade keeps its steel colours in every suit; only its outline and the hilt use the suit's
 * colours.
 */
const STEEL = '#C8C8CE'
const DARK_STEEL = '#6A6A72'
/**
 * Widens from 2 units at y -34 to 2.6 at y 18. BLADE_TIP starts and ends on the two upper corners,
 * so a change to them must be made in both paths.
 */
const BLADE = 'M-1 -34H1L1.3 18 0 22 -1.3 18Z'
/** The tip of the blade, which is ground on both sides. */
const BLADE_TIP = 'M-1 -34L0 -38.6 1 -34'

interface SwordProps {
  suit: SuitArt
  x: number
  y: number
  /** The arm that holds the sword, painted behind the hilt. */
  children?: ReactNode
}

/**
 * The point lies 38.6 units above y, so a sword placed at y 100 reaches up to 61.4.
 */
export function Sword({ suit, x, y, children }: SwordProps) {
  const { accent, ink } = suit
  const gem = { suit, accent, ink }
  return (
    <g transform={`translate(${x} ${y})`}>
      <path d={BLADE} fill={DARK_STEEL} opacity={0.4} transform="translate(.4 .4)" />
      <path d={BLADE} fill={STEEL} stroke={ink} strokeWidth={0.35} />
      <path d={BLADE_TIP} fill={STEEL} stroke={ink} strokeWidth={0.35} />
      <path d="M0 -34V18" stroke={DARK_STEEL} strokeWidth={0.32} opacity={0.75} />
      <path d="M-.5 -32V16" stroke="#F2F2F6" strokeWidth={0.3} opacity={0.9} />
      <path
        d="M-1 -22Q0 -21.4 1 -22M-1 -16Q0 -15.4 1 -16M-1 -10Q0 -9.4 1 -10"
        fill="none"
        stroke={DARK_STEEL}
        strokeWidth={0.22}
        opacity={0.6}
      />
      {children}
      <g fill={accent} stroke={ink} strokeWidth={0.3}>
        <path d="M-6.3 -3C-8.4 -3.6 -9 -1.4 -7.8 -.2C-7 .8 -6.3 .6 -6.3 .6Z" />
        <path d="M6.3 -3C8.4 -3.6 9 -1.4 7.8 -.2C7 .8 6.3 .6 6.3 .6Z" />
      </g>
      <rect x={-6.5} y={-3} width={13} height={3.6} fill={ink} />
      <rect x={-6.5} y={-3} width={13} height={0.9} fill={HIGHLIGHT_CREAM} opacity={0.85} />
      <rect x={-6.5} y={1.2} width={13} height={0.9} fill={accent} opacity={0.6} />
      <SuitGem {...gem} x={-7.2} y={-1} size={0.9} />
      <SuitGem {...gem} x={7.2} y={-1} size={0.9} />
      <rect x={-1.2} y={1} width={2.4} height={8} fill={ink} />
      <path d="M-1.2 2.5H1.2M-1.2 4.2H1.2M-1.2 5.9H1.2M-1.2 7.6H1.2" stroke={accent} strokeWidth={0.4} opacity={0.85} />
      <circle cy={10.5} r={2.6} fill={ink} stroke={accent} strokeWidth={0.45} />
      <circle cy={10.5} r={2.2} fill={accent} />
      <circle cx={-0.7} cy={9.6} r={0.5} fill={HIGHLIGHT_CREAM} opacity={0.85} />
      <SuitGem {...gem} x={0} y={10.5} size={1.3} />
    </g>
  )
}
