import type { ComponentProps } from 'react'
import { Card } from './Card'
import './layout.css'

/** A framed section of a page. With `scrolls`, content that does not fit scrolls inside the frame. */
export const Panel = ({ scrolls, className, ...rest }: ComponentProps<typeof Card> & { scrolls?: boolean }) => (
  <Card {...rest} className={className ? `v-panel ${className}` : 'v-panel'} data-scrolls={scrolls || undefined} />
)
