import type { CSSProperties, ReactNode } from 'react'
import type { CoinBundle, UtilityTile } from '../catalogue/storeCatalogue'
import { BundleTile } from './BundleTile'
import './BundleStoreGrid.css'

type BundleStoreGridProps = {
  bundles: readonly (CoinBundle | UtilityTile)[]
  columns?: number
  /** `compact` has small drawings and no second lines of text. */
  mode?: 'full' | 'compact'
  testIdPrefix?: string
  /** Called with the id of the free daily offer. */
  onClaimFree?: (id: string) => void
  /** Returns a drawing that replaces the default one of a tile. */
  artOf?: (tile: CoinBundle | UtilityTile) => ReactNode
  /** Returns a button that replaces the default one of a tile. */
  actionOf?: (tile: CoinBundle | UtilityTile) => ReactNode
}

export function BundleStoreGrid(props: BundleStoreGridProps) {
  const { bundles, columns = 3, mode = 'full', testIdPrefix = 'bundle-tile', onClaimFree, artOf, actionOf } = props
  const style: CSSProperties & { '--bsg-cols': number } = { '--bsg-cols': columns }
  return (
    <div className="bsg" data-mode={mode} style={style} data-testid={`${testIdPrefix}-grid-root`}>
      <ul className="bsg-grid" data-testid={`${testIdPrefix}-grid`}>
        {bundles.map((tile) => (
          <BundleTile
            key={tile.id}
            tile={tile}
            isCompact={mode === 'compact'}
            testId={`${testIdPrefix}-${tile.id}`}
            onClaimFree={onClaimFree}
            art={artOf?.(tile)}
            action={actionOf?.(tile)}
          />
        ))}
      </ul>
    </div>
  )
}
