import type { ComponentProps } from 'react'
import { Card } from './Card'
import './layout.css'

/** A framed part of a page. Where it does not fit, `scrolls` lets its content move inside the frame. */
export const Panel = ({ scrolls, className, ...rest }: ComponentProps<typeof Card> & { scrolls?: boolean }) => (
  <Card {...rest} className={className ? `v-panel ${className}` : 'v-panel'} data-scrolls={scrolls || undefined} />
)
