import { type CSSProperties, useId } from 'react'
import './Kestani29Brand.css'

type CoinProps = {
  /** Size in pixels; by default the CSS variable `--k29c-size`. */
  size?: number
  className?: string
  ariaLabel?: string
}

/** The logo of Kestani 29: a gold coin with a silver "29". */
export function Kestani29Coin29({ size, className, ariaLabel = 'Kestani 29' }: CoinProps) {
  const gradientId = useId()
  return (
    <span
      className={className ? `k29c-coin ${className}` : 'k29c-coin'}
      role="img"
      aria-label={ariaLabel}
      style={size === undefined ? undefined : ({ '--k29c-size': `${size}px` } as CSSProperties)}
    >
      <svg aria-hidden="true" viewBox="0 0 32 32">
        <linearGradient id={gradientId} x2="0" y2="1">
          <stop stopColor="#fff" />
          <stop offset=".32" stopColor="#eef1f4" />
          <stop offset=".66" stopColor="#8e97a1" />
          <stop offset="1" stopColor="#69727c" />
        </linearGradient>
        <text x="16" y="22" textAnchor="middle" fill={`url(#${gradientId})`}>
          29
        </text>
      </svg>
    </span>
  )
}

type WordmarkProps = {
  variant?: 'wordmark' | 'coin'
  /** Size of the coin in pixels; the text scales with it. */
  size?: number
  className?: string
  testId?: string
}

/** The coin with the product's name next to it. */
export function Kestani29Wordmark({ variant = 'wordmark', size = 36, className, testId }: WordmarkProps) {
  const coin = <Kestani29Coin29 size={size} />
  const classes = (ownClass: string) => (className ? `${ownClass} ${className}` : ownClass)
  if (variant !== 'wordmark')
    return (
      <span className={classes('k29c-alone')} data-testid={testId}>
        {coin}
      </span>
    )
  return (
    <span
      className={classes('k29c-wordmark')}
      data-testid={testId}
      style={{ gap: Math.max(8, Math.round(0.22 * size)) }}
    >
      {coin}
      <span
        className="k29c-lettering"
        translate="no"
        aria-hidden="true"
        style={{ fontSize: Math.round(0.5 * size), letterSpacing: Math.round(0.06 * size) }}
      >
        KESTANI 29
      </span>
    </span>
  )
}
