import type { ComponentProps, CSSProperties } from 'react'
import { Card } from './Card'
import './layout.css'

type TileGridProps = ComponentProps<'div'> & {
  /** How many stand side by side; without it as many as fit. */
  columns?: number
  as?: 'ul' | 'ol' | 'dl'
}

/** Equal tiles. On a fixed page they share the height that is left, and scroll where that is too little. */
export function TileGrid({ columns, as, className, style, ...rest }: TileGridProps) {
  const Grid = (as ?? 'div') as 'div'
  return (
    <Grid
      {...rest}
      className={className ? `v-tiles ${className}` : 'v-tiles'}
      style={{ '--tile-columns': columns, ...style } as CSSProperties}
    />
  )
}

/** One of them; `lifts` when the whole of it can be pressed. */
export const Tile = ({ lifts, className, ...rest }: ComponentProps<typeof Card> & { lifts?: boolean }) => (
  <Card {...rest} className={className ? `v-tile ${className}` : 'v-tile'} data-lifts={lifts || undefined} />
)
