import './Velmora304RoyalLogo.css'

const FILE_SIZES = [48, 72, 96, 128, 192, 256, 512] as const

/** Returns the width of the smallest image file that looks sharp at `size` on a high-density screen. */
export function pickIconSize(size: number): number {
  const requiredWidth = Math.max(48, Math.ceil(2 * size))
  return FILE_SIZES.find((file) => file >= requiredWidth) ?? 512
}

type Velmora304RoyalLogoProps = {
  variant?: 'compact' | 'wordmark'
  /** Displayed size in pixels. */
  size?: number
  className?: string
  testId?: string
}

export function Velmora304RoyalLogo({
  variant = 'compact',
  size = 64,
  className,
  testId = 'velmora304-royal-logo',
}: Velmora304RoyalLogoProps) {
  const file = `/icons/icon-${pickIconSize(size)}`
  const picture = (
    <picture>
      <source srcSet={`${file}.webp`} type="image/webp" />
      <img
        className="royal-logo-picture"
        src={`${file}.png`}
        width={size}
        height={size}
        alt="Velmora 304"
        loading="eager"
        decoding="sync"
      />
    </picture>
  )
  const classes = (ownClass: string) => (className ? `${ownClass} ${className}` : ownClass)

  if (variant === 'compact')
    return (
      <span className={classes('royal-logo')} data-testid={testId}>
        {picture}
      </span>
    )
  return (
    <span
      className={classes('royal-logo royal-logo-row')}
      data-testid={testId}
      style={{ gap: Math.max(8, Math.round(0.18 * size)) }}
    >
      {picture}
      <span
        className="v-polished royal-logo-wordmark"
        translate="no"
        style={{ fontSize: Math.round(0.45 * size), letterSpacing: Math.round(0.06 * size) }}
      >
        VELMORA 304
      </span>
    </span>
  )
}
