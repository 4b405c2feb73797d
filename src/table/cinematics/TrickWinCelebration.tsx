import { type CSSProperties, memo } from 'react'
import type { Team } from '../../engine/rules/seats'
import type { TablePosition } from '../../engine/view/tableView'
import './TrickWinCelebration.css'

/**
 * The angle by which the sparks are rotated, so that they fly towards the winner's seat. Without it they fly upwards.
 */
export const SEAT_ROTATION_DEG: Readonly<Record<TablePosition, number>> = { top: 0, right: 90, bottom: 180, left: 270 }

/**
 * The sparks. `angle` is the direction in degrees, where 0 is upwards, and `delay` is in ms. `distance` and `radius`
 * are multiplied by `PX_PER_PERCENT`.
 */
const PARTICLES = [
  { angle: -55, distance: 38, delay: 0, radius: 1.1 },
  { angle: -42, distance: 42, delay: 30, radius: 1.3 },
  { angle: -32, distance: 46, delay: 60, radius: 1.5 },
  { angle: -22, distance: 44, delay: 90, radius: 1.4 },
  { angle: -12, distance: 48, delay: 120, radius: 1.6 },
  { angle: -4, distance: 50, delay: 140, radius: 1.7 },
  { angle: 4, distance: 50, delay: 140, radius: 1.7 },
  { angle: 12, distance: 48, delay: 120, radius: 1.6 },
  { angle: 22, distance: 44, delay: 90, radius: 1.4 },
  { angle: 32, distance: 46, delay: 60, radius: 1.5 },
  { angle: 42, distance: 42, delay: 30, radius: 1.3 },
  { angle: 55, distance: 38, delay: 0, radius: 1.1 },
  { angle: -18, distance: 36, delay: 80, radius: 1.2 },
  { angle: 18, distance: 36, delay: 80, radius: 1.2 },
] as const

const PX_PER_PERCENT = 3.6

const PARTICLE_STYLES = PARTICLES.map(({ angle, distance, delay, radius }) => {
  const radians = (angle * Math.PI) / 180
  const style: CSSProperties & Record<`--${string}`, string> = {
    '--dx': `${Math.sin(radians) * distance * PX_PER_PERCENT}px`,
    '--dy': `${-Math.cos(radians) * distance * PX_PER_PERCENT}px`,
    '--size': `${radius * 2 * PX_PER_PERCENT}px`,
    animationDelay: `${delay}ms`,
  }
  return { angle, distance, style }
})

interface TrickWinCelebrationProps {
  winnerPosition: TablePosition
  winnerTeam: Team
  active: boolean
}

/** Sparks that fly towards the seat that has won the trick. */
export const TrickWinCelebration = memo(function TrickWinCelebration(props: TrickWinCelebrationProps) {
  const { winnerPosition, winnerTeam, active } = props
  if (!active) return null
  return (
    <div
      className="pt-trickwin-celebration"
      style={{ rotate: `${SEAT_ROTATION_DEG[winnerPosition]}deg` }}
      data-testid="trick-win-celebration"
      data-team={winnerTeam}
      data-position={winnerPosition}
      aria-hidden="true"
    >
      <span className="pt-trickwin-halo" />
      {PARTICLE_STYLES.map(({ angle, distance, style }) => (
        <i key={`${angle} ${distance}`} style={style} />
      ))}
    </div>
  )
})
