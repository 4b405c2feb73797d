import type { ComponentProps } from 'react'
import './controls.css'

type CardProps = ComponentProps<'section'> & { /** HTML element. Default: `section`. */ as?: 'li' | 'div' }

export function Card({ as, className, ...rest }: CardProps) {
  const Box = (as ?? 'section') as 'section'
  return <Box {...rest} className={className ? `v-card ${className}` : 'v-card'} />
}

type ChipProps = ComponentProps<'span'> & { tone?: 'gold' | 'good' | 'danger' }

/** A short label, such as a status or a price. */
export function Chip({ tone, className, ...rest }: ChipProps) {
  return <span {...rest} className={className ? `v-chip ${className}` : 'v-chip'} data-tone={tone} />
}
