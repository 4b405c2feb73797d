/*
 * Draws a faint full ring and, for an active player, a brighter arc over it that shrinks as time
 * runs out. The group is rotated by -90 degrees so that the arc starts at the top.
 */
import './PreviewAvatar.css'

interface PreviewAvatarProps {
  initial: string
  size?: number
  radius?: number
  /** Fraction of the player's time that is left. Undefined unless the player is active. */
  timerFraction?: number
}

/** The player's initial inside a countdown ring. */
export function PreviewAvatar({ initial, size = 96, radius = 44, timerFraction }: PreviewAvatarProps) {
  // One dash as long as the circumference is shifted to hide the elapsed part. With radius 44 the
  // length is about 276.5; a fraction of 0.25 shifts it by 207.3, leaving a quarter visible, in
  // red because it is below 0.3.
  const length = 2 * Math.PI * radius
  return (
    <span className="vp-avatar" style={{ width: size, height: size }}>
      <svg width={size} height={size} aria-hidden="true">
        <g fill="none" strokeWidth={3} transform={`rotate(-90 ${size / 2} ${size / 2})`}>
          <circle cx={size / 2} cy={size / 2} r={radius} stroke="#f4d47c" strokeOpacity={0.24} />
          {timerFraction !== undefined && (
            <circle
              className="vp-avatar__time"
              cx={size / 2}
              cy={size / 2}
              r={radius}
              stroke={timerFraction < 0.3 ? '#ff5544' : '#f4d47c'}
              strokeLinecap="round"
              strokeDasharray={length}
              strokeDashoffset={length * (1 - timerFraction)}
            />
          )}
        </g>
      </svg>
      <b>{initial}</b>
    </span>
  )
}
