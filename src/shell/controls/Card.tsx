import type { ComponentProps } from 'react'
import './controls.css'

export function Card({ className, ...rest }: ComponentProps<'section'>) {
  return <section {...rest} className={className ? `v-card ${className}` : 'v-card'} />
}

type ChipProps = ComponentProps<'span'> & { tone?: 'gold' | 'good' | 'danger' }

/** A short fact about what stands beside it. */
export function Chip({ tone, className, ...rest }: ChipProps) {
  return <span {...rest} className={className ? `v-chip ${className}` : 'v-chip'} data-tone={tone} />
}
