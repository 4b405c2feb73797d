/*
 * Draws a round disc with initials as an SVG that stands in for a photo. Colours, tilt and letters
 * come from `identiconStyle`, so a player looks the same wherever the same seed is passed. All
 * coordinates refer to a fixed view box of 64 by 64, which the browser scales to `size`.
 */
import { useState } from 'react'
import { fnv1a32 } from '../guest/fnv1a32'
import { identiconStyle } from './identiconStyle'

type AvatarIdenticonProps = {
  /** The player's id, which determines the colours of the disc and the tilt of the initials. */
  seed: string
  /**
   * Text that starts with two letters from A to Z shows both, other text only its first character,
   * in upper case. If it is blank, the disc has no text.
   */
  initial: string
  size?: number
  className?: string
  ariaLabel?: string
  testId?: string
}

/** A coloured disc with a player's initials, for players without a photo. */
export function AvatarIdenticon({
  seed,
  initial,
  size = 64,
  className,
  ariaLabel = 'Profile photo',
  testId,
}: AvatarIdenticonProps) {
  // React calls the function once, when the component is mounted, so the ids below stay the same
  // on each render. The random part keeps two discs of the same player on one page from sharing
  // ids.
  const [randomSeed] = useState(Math.random)
  const id = `idc-${fnv1a32(`${seed}/${randomSeed}`).toString(36)}`
  // Gets the seed without the random part, because the colours must not change from one mount to
  // the next.
  const { inner, outer, tilt, letters } = identiconStyle(seed, initial)
  return (
    <svg
      role="img"
      aria-label={ariaLabel}
      data-testid={testId}
      className={className}
      width={size}
      height={size}
      viewBox="0 0 64 64"
      style={{ borderRadius: '50%' }}
    >
      <defs>
        <radialGradient id={`${id}-disc`} cx="35%" cy="30%" r="80%">
          <stop offset="0" stopColor={inner} />
          <stop offset="1" stopColor={outer} />
        </radialGradient>
        <linearGradient id={`${id}-rim`} x1="0" y1="0" x2="0" y2="1">
          <stop offset="0" stopColor="#ffe89a" stopOpacity="0.85" />
          <stop offset="0.6" stopColor="#b88324" stopOpacity="0.55" />
          <stop offset="1" stopColor="#3a2606" stopOpacity="0.85" />
        </linearGradient>
        <radialGradient id={`${id}-shine`} cx="32%" cy="22%" r="55%">
          <stop offset="0" stopColor="#fff" stopOpacity="0.42" />
          <stop offset="0.6" stopColor="#fff" stopOpacity="0.08" />
          <stop offset="1" stopColor="#fff" stopOpacity="0" />
        </radialGradient>
      </defs>
      <circle cx="32" cy="32" r="32" fill={`url(#${id}-disc)`} />
      <circle cx="32" cy="32" r="31" fill="none" stroke={`url(#${id}-rim)`} strokeWidth="1.6" />
      <circle cx="32" cy="32" r="29" fill="none" stroke="#fff4c8" strokeOpacity="0.18" strokeWidth="0.5" />
      <circle cx="32" cy="32" r="32" fill={`url(#${id}-shine)`} />
      {letters && (
        <text
          x="32"
          y="32"
          transform={`rotate(${tilt} 32 32)`}
          textAnchor="middle"
          dominantBaseline="central"
          fontFamily="var(--font-display)"
          fontWeight="800"
          fontSize={letters.length > 1 && /^[A-Z]{2}$/.test(letters) ? 26.88 : 33.28}
          fill="#fffaf0"
          stroke="#1a0f02"
          strokeOpacity="0.5"
          strokeWidth="0.6"
          paintOrder="stroke"
        >
          {letters}
        </text>
      )}
    </svg>
  )
}
