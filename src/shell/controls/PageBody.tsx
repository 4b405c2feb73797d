import type { ComponentProps } from 'react'
import './layout.css'

/** The body of a fixed page that holds nothing to press: whoever reads by keyboard can scroll it all the same. */
export const PageBody = ({ className, ...rest }: ComponentProps<'div'>) => (
  // biome-ignore lint/a11y/noNoninteractiveTabindex: see above
  <div {...rest} className={className ? `v-body ${className}` : 'v-body'} tabIndex={0} />
)
