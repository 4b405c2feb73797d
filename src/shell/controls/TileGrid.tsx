import type { ComponentProps, CSSProperties } from 'react'
import { Card } from './Card'
import './layout.css'

type TileGridProps = ComponentProps<'div'> & {
  /** Number of columns. Default: as many as fit. */
  columns?: number
  as?: 'ul' | 'ol' | 'dl'
}

/** A grid of tiles of equal size. It fills the remaining height of the page. */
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

/** A tile of the grid. `lifts` adds the hover effect of a clickable tile. */
export const Tile = ({ lifts, className, ...rest }: ComponentProps<typeof Card> & { lifts?: boolean }) => (
  <Card {...rest} className={className ? `v-tile ${className}` : 'v-tile'} data-lifts={lifts || undefined} />
)
