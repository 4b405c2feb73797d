import type { ComponentProps } from 'react'
import './layout.css'

/** The small line in spaced capitals above a heading. */
export const Eyebrow = ({ className, ...rest }: ComponentProps<'p'>) => (
  <p {...rest} className={className ? `v-eyebrow ${className}` : 'v-eyebrow'} />
)
