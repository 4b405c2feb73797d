import type { ComponentProps } from 'react'
import './layout.css'

/** The body of a fixed page without interactive elements. It is focusable, so that keyboard users can scroll it. */
export const PageBody = ({ className, ...rest }: ComponentProps<'div'>) => (
  // biome-ignore lint/a11y/noNoninteractiveTabindex: scrolling by keyboard
  <div {...rest} className={className ? `v-body ${className}` : 'v-body'} tabIndex={0} />
)
