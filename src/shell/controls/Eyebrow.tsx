import type { ComponentProps } from 'react'
import './layout.css'

/** A small line of spaced capitals above a heading. */
export const Eyebrow = ({ className, ...rest }: ComponentProps<'p'>) => (
  <p {...rest} className={className ? `v-eyebrow ${className}` : 'v-eyebrow'} />
)
