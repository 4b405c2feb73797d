/*
 * Draws a player's avatar as one SVG, with its layers stacked in the order of the markup, from the
 * halo at the back to the badges at the front. An undefined photo URL leads through a hook that
 * supplies the signed-in player's photo, while null or a string goes straight to the drawing
 * component. That component first settles the tier and its colours, then has the geometry
 * calculated from them, because border width and halo decide how much room the photo gets. The
 * state kept here is the URL of a photo that failed to load, which switches the drawing to the
 * initials.
 */
import { useState } from 'react'
import { fnv1a32 } from '../guest/fnv1a32'
import { AvatarIdenticon } from './AvatarIdenticon'
import { avatarFrameGeometry, pointAt, progressArcPath } from './avatarFrameGeometry'
import { applyFrameColours, avatarFrameTierById, avatarFrameTierForLevel, type FrameColours } from './avatarFrameTiers'
import { useProfileAvatar } from './useProfileAvatar'
import './AvatarFrame.css'

export type AvatarFrameProps = {
  userId: string
  displayName: string | null
  /**
   * URL of the photo. If undefined, the signed-in player's own photo is shown, and `userId` must be that player's id.
   * If null, the initials are shown, as for all guests.
   */
  avatarUrl?: string | null
  /**
   * If undefined, the signed-in player's own avatar counts as verified once a photo is loaded, and
   * an avatar with a given `avatarUrl` counts as not verified.
   */
  verified?: boolean
  /**
   * Null, 0 and negative levels get the frame `none` and no level badge, and hide the progress arc
   * unless `showRing` is true.
   */
  level: number | null
  /** Progress to the next level, from 0 to 1. */
  xpProgress: number | null
  /** Id of a frame to show instead of the frame for the player's level. */
  frameTier?: string
  /** Colours of the frame that the player has equipped. It replaces the frame for the player's level. */
  equippedFrame?: FrameColours | null
  /**
   * Width and height in pixels, including the halo.
   */
  size?: number
  /**
   * Even if this is true, no arc is drawn while the progress is 0.
   */
  showRing?: boolean
  /**
   * Without the border, the photo fills the whole size. The tier's halo and sparkles are still
   * drawn.
   */
  showFrame?: boolean
  showVerified?: boolean
  showLevelBadge?: boolean
  className?: string
  testId?: string
}

/** A player's round avatar with the frame of the player's level. */
export function AvatarFrame({ avatarUrl, verified, ...frameProps }: AvatarFrameProps) {
  // `OwnAvatarFrame` is a separate component, because its hook loads the signed-in player's photo.
  if (avatarUrl === undefined) return <OwnAvatarFrame verified={verified} {...frameProps} />
  // An empty URL also comes here and shows the initials, like null.
  return <FramedAvatar avatarUrl={avatarUrl} verified={verified ?? false} {...frameProps} />
}

function OwnAvatarFrame({ verified, ...frameProps }: Omit<AvatarFrameProps, 'avatarUrl'>) {
  // While the status is 'loading', the store still holds the previous `avatarUrl`, so a URL alone
  // does not make the player verified.
  const { avatarUrl, status } = useProfileAvatar(frameProps.userId)
  return (
    <FramedAvatar
      avatarUrl={avatarUrl}
      verified={verified ?? (status === 'ready' && Boolean(avatarUrl))}
      {...frameProps}
    />
  )
}

/**
 * By now the source of the photo is decided, so neither value can be undefined any more.
 */
type FramedAvatarProps = AvatarFrameProps & { avatarUrl: string | null; verified: boolean }

/**
 * The default of `showRing` reads `level`, so `level` must stay before it in the parameter list.
 */
function FramedAvatar({
  userId,
  displayName,
  avatarUrl,
  verified,
  level,
  xpProgress,
  frameTier,
  equippedFrame,
  size = 96,
  showRing = level !== null && level > 0,
  showFrame = true,
  showVerified = true,
  showLevelBadge = false,
  className,
  testId = 'avatar-frame',
}: FramedAvatarProps) {
  // Remembers the URL instead of a flag, so that a new `avatarUrl` is tried at once without
  // resetting anything.
  const [brokenUrl, setBrokenUrl] = useState<string>()
  // An unknown id gives the frame `none` and does not fall back to the player's level. An empty id
  // counts as not given.
  const baseTier = frameTier ? avatarFrameTierById(frameTier) : avatarFrameTierForLevel(level)
  // Equipped colours keep the id and the sparkles of the base tier, so `data-avf-tier` still names
  // that tier.
  const tier = equippedFrame ? applyFrameColours(baseTier, equippedFrame) : baseTier
  const { outerHalo, accentColor, sparkleIntensity } = tier
  const shape = avatarFrameGeometry(size, tier, showFrame)
  const { centre, haloMargin, ringRadius, ringWidth, photoRadius, arcRadius, arcWidth, check } = shape
  // The view box includes the halo's margin, but the SVG's `width` stays `size`, so a frame with a
  // halo is scaled down to fit. At size 96 the margin is 9.6 and the box 115.2, which gives a
  // scale of about 0.83.
  const box = size + 2 * haloMargin
  // Ids in an SVG belong to the whole page, so each gradient and clip path needs a prefix. The
  // hash keeps the characters of `userId` out of the `url(#...)` references.
  const id = `avf-${fnv1a32(`${userId}|${size}`).toString(36)}`
  // Null, NaN and infinite values become 0, which hides the arc. Others are clamped, so 1.7
  // becomes 1.
  const progress = Number.isFinite(xpProgress) ? Math.min(1, Math.max(0, xpProgress ?? 0)) : 0
  const hasPhoto = avatarUrl && avatarUrl !== brokenUrl
  const levelText = String(Math.trunc(level ?? 0))
  // Takes the first code point, so an emoji is not cut in half. A name that is null or blank has
  // none and gives '?'.
  const [initial = '?'] = (displayName ?? '').trim()
  const identiconSize = Math.round(2 * photoRadius)
  // Uses the rounded size, so that the disc stays centred. For gold at size 96, the radius 40.32
  // gives a disc of 81 that starts at 48 - 40.5 = 7.5.
  const identiconStart = centre - identiconSize / 2

  return (
    <span
      className={className ? `avatar-frame ${className}` : 'avatar-frame'}
      style={{ width: size, height: size }}
      data-testid={testId}
      data-avf-tier={tier.id}
      data-avf-size={size}
      data-avf-verified={verified}
    >
      <svg width={size} height={size} viewBox={`${-haloMargin} ${-haloMargin} ${box} ${box}`}>
        <defs>
          {outerHalo && (
            <radialGradient id={`${id}-halo`}>
              <stop offset="0" stopColor={outerHalo.color} stopOpacity={outerHalo.opacity} />
              <stop offset="1" stopColor={outerHalo.color} stopOpacity="0" />
            </radialGradient>
          )}
          <linearGradient id={`${id}-ring`} x1="0" y1="0" x2="1" y2="1">
            <stop offset="0" stopColor={tier.borderGradient[0]} />
            <stop offset="1" stopColor={tier.borderGradient[1]} />
          </linearGradient>
          <linearGradient id={`${id}-arc`} gradientUnits="userSpaceOnUse" x1="0" y1="0" x2={size} y2={size}>
            <stop offset="0" stopColor="#fff5da" />
            <stop offset="0.5" stopColor="#f1d27a" />
            <stop offset="1" stopColor="#9a6a18" />
          </linearGradient>
          <clipPath id={`${id}-photo`}>
            <circle cx={centre} cy={centre} r={photoRadius} />
          </clipPath>
        </defs>

        {outerHalo && (
          <circle
            data-avf-layer="halo"
            cx={centre}
            cy={centre}
            r={ringRadius + 0.6 * haloMargin}
            fill={`url(#${id}-halo)`}
          />
        )}
        {showFrame && (
          <circle
            data-avf-layer="frame"
            cx={centre}
            cy={centre}
            r={ringRadius}
            fill="none"
            stroke={`url(#${id}-ring)`}
            strokeWidth={ringWidth}
          />
        )}
        {hasPhoto ? (
          <image
            data-avf-layer="photo"
            aria-label="Profile photo"
            href={avatarUrl}
            x={centre - photoRadius}
            y={centre - photoRadius}
            width={2 * photoRadius}
            height={2 * photoRadius}
            preserveAspectRatio="xMidYMid slice"
            clipPath={`url(#${id}-photo)`}
            onError={() => setBrokenUrl(avatarUrl)}
          />
        ) : (
          <g data-avf-layer="identicon" clipPath={`url(#${id}-photo)`}>
            <g transform={`translate(${identiconStart} ${identiconStart})`}>
              <AvatarIdenticon seed={userId} initial={initial} size={identiconSize} />
            </g>
          </g>
        )}
        {showRing && progress > 0 && (
          <path
            data-avf-layer="arc"
            data-avf-arc-pct={Math.round(progress * 100)}
            d={progressArcPath(centre, arcRadius, progress)}
            fill="none"
            stroke={`url(#${id}-arc)`}
            strokeWidth={arcWidth}
            strokeLinecap="round"
          />
        )}
        {sparkleIntensity > 0 && (
          <g data-avf-layer="sparkles" data-avf-sparkle-intensity={sparkleIntensity} opacity={sparkleIntensity}>
            {[0, 45, 90, 135, 180, 225, 270, 315].map((degrees) => {
              // The sparkles sit slightly outside the middle line of the border, by a twentieth of
              // its width.
              const { x, y } = pointAt(centre, ringRadius + 0.05 * ringWidth, degrees)
              return (
                <circle
                  key={degrees}
                  className="avatar-frame-spark"
                  cx={x}
                  cy={y}
                  r={Math.max(0.8, 0.012 * size)}
                  fill={accentColor}
                />
              )
            })}
          </g>
        )}
        {showVerified && verified && (
          <g data-avf-layer="verified" transform={`translate(${check.x} ${check.y})`}>
            <circle r={check.radius} fill="#0c2218" stroke="#f1d27a" strokeWidth={Math.max(1, 0.018 * size)} />
            <path
              d={`M ${-0.45 * check.radius} 0 L ${-0.08 * check.radius} ${0.38 * check.radius} L ${0.5 * check.radius} ${-0.32 * check.radius}`}
              fill="none"
              stroke="#fff5da"
              strokeWidth={Math.max(1.5, 0.22 * check.radius)}
              strokeLinecap="round"
              strokeLinejoin="round"
            />
          </g>
        )}
        {showLevelBadge && level !== null && level > 0 && (
          <g data-avf-layer="level-badge" transform={`translate(${shape.level.x} ${shape.level.y})`}>
            <circle r={shape.level.radius} fill="#0c2218" stroke={accentColor} strokeWidth={Math.max(1, 0.02 * size)} />
            <text
              textAnchor="middle"
              dominantBaseline="central"
              fontFamily="var(--font-text)"
              fontWeight="700"
              fontSize={Math.min(1.05, 2.9 / levelText.length) * shape.level.radius}
              fill="#fff5da"
            >
              {levelText}
            </text>
          </g>
        )}
      </svg>
    </span>
  )
}
