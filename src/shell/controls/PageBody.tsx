import type { ComponentProps } from 'react'
import './layout.css'

/**
 * Scrollable content of a page, for content without buttons or links. It is focusable, so that keyboard users can
 * scroll it.
 */
export const PageBody = ({ className, ...rest }: ComponentProps<'div'>) => (
  // biome-ignore lint/a11y/noNoninteractiveTabindex: scrolling by keyboard
  <div {...rest} className={className ? `v-body ${className}` : 'v-body'} tabIndex={0} />
)
