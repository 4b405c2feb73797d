/*
 * Renders one store offer as a list item, for paid bundles and free offers alike. `isPaidBundle`
 * decides which parts a tile gets: it selects the coin line and the default button, and only paid
 * bundles can have a badge or a bonus. The tile's palette reaches the style sheet as CSS variables
 * on the list item. A caller can replace the drawing and the button, but the other parts come from
 * the catalogue entry.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Button } from '../../shell/controls/Button'
import { formatCount } from '../../shell/texts/numberTexts'
import { BundleArt } from '../art/BundleArt'
import {
  areTextsCurrent,
  type CoinBundle,
  compactCoinAmount,
  DAILY_COIN_CYCLE_TOTAL,
  isPaidBundle,
  PRICE_STATUS_TEXTS,
  type TileArtPalette,
  type UtilityTile,
} from '../catalogue/storeCatalogue'
import { STORE_LOCK_GLYPH } from './LockGlyph'

/**
 * Keyed by the visible badge text, so rewording a badge in the catalogue needs the same change
 * here. A text without an entry gets the tone `default`.
 */
const BADGE_TONES: Readonly<Record<string, string>> = {
  'Best value': 'best',
  'Most popular': 'popular',
  'One-time': 'onetime',
}

/**
 * Derived from the palette's keys: a colour added to `TileArtPalette` makes `paletteVariables`
 * fail to compile until it sets the matching variable.
 */
type PaletteVariables = Readonly<Record<`--bsg-${keyof TileArtPalette}`, string>>

const paletteVariables = ({ from, mid, to, accent }: TileArtPalette): CSSProperties & PaletteVariables => ({
  '--bsg-from': from,
  '--bsg-mid': mid,
  '--bsg-to': to,
  '--bsg-accent': accent,
})

/**
 * For the coin lines `testId` is the finished id; the actions treat it as a prefix and append
 * `-cta` and `-lock`.
 */
type TilePartProps<Tile> = { tile: Tile; testId: string }

const PaidCoins = ({ tile, testId }: TilePartProps<CoinBundle>) => (
  <span
    className="v-heading bsg-coins"
    role="img"
    aria-label={`${formatCount(tile.coins)} Velmora Coins`}
    data-testid={testId}
  >
    {formatCount(tile.coins)} <small>🪙</small>
  </span>
)

const FreeCoins = ({ tile, testId }: TilePartProps<UtilityTile>) =>
  tile.kind === 'daily' ? (
    <span className="v-heading bsg-coins" data-free-kind={tile.kind} data-testid={testId}>
      {compactCoinAmount(DAILY_COIN_CYCLE_TOTAL)} <small>🪙 / 7 days</small>
    </span>
  ) : (
    <span className="v-heading bsg-coins" data-free-kind={tile.kind} title="Not active yet" data-testid={testId}>
      Soon
    </span>
  )

/** Label with the reason why an offer is not available yet. */
export const LockChip = ({ text, testId }: { text: string; testId: string }) => (
  <span className="bsg-lock" data-testid={testId}>
    {STORE_LOCK_GLYPH}
    {text}
  </span>
)

/**
 * The button is disabled for every paid bundle, whatever its `available` says. A working button
 * has to come in through the tile's `action`.
 */
const PaidAction = ({ tile, testId }: TilePartProps<CoinBundle>) => {
  const price = PRICE_STATUS_TEXTS.browser_unavailable
  return (
    <>
      <Button
        className="bsg-cta"
        disabled
        data-state="paid-locked"
        data-price-status="browser_unavailable"
        aria-label={`${tile.name} — ${price}. Secure billing coming soon.`}
        data-testid={`${testId}-cta`}
      >
        {price}
      </Button>
      <LockChip text="Secure billing coming soon" testId={`${testId}-lock`} />
    </>
  )
}

type FreeActionProps = TilePartProps<UtilityTile> & { onClaimFree?: (id: string) => void }

/**
 * Needs both conditions for a live button: an ad tile stays locked even when it is available. A
 * click only passes the tile's id to `onClaimFree`, and does nothing if there is no callback.
 */
const FreeAction = ({ tile, testId, onClaimFree }: FreeActionProps) =>
  tile.available && tile.kind === 'daily' ? (
    <Button
      className="bsg-cta"
      tone="gold"
      size="small"
      data-state="free-live"
      aria-label={`${tile.name} — open the Daily Bonus page`}
      data-testid={`${testId}-cta`}
      onClick={() => onClaimFree?.(tile.id)}
    >
      View schedule
    </Button>
  ) : (
    <>
      <Button
        className="bsg-cta"
        disabled
        data-state="paid-locked"
        aria-label={`${tile.name} — coming soon`}
        data-testid={`${testId}-cta`}
      >
        Coming soon
      </Button>
      <LockChip text="With secure ad SDK" testId={`${testId}-lock`} />
    </>
  )

/**
 * Testing `tile` itself narrows its type for each branch, which is why it is kept out of `rest`.
 */
const DefaultAction = ({ tile, ...rest }: Pick<BundleTileProps, 'tile' | 'testId' | 'onClaimFree'>) =>
  isPaidBundle(tile) ? <PaidAction tile={tile} {...rest} /> : <FreeAction tile={tile} {...rest} />

/**
 * The defaults apply when `art` or `action` is null or undefined. Passing `false` counts as a
 * replacement and leaves the place empty.
 */
type BundleTileProps = {
  tile: CoinBundle | UtilityTile
  isCompact: boolean
  testId: string
  onClaimFree?: (id: string) => void
  /** Replaces the default drawing. */
  art?: ReactNode
  /** Replaces the default button. */
  action?: ReactNode
}

/** Tile of an offer in the store: drawing, content, value and button. */
export function BundleTile({ tile, isCompact, testId, onClaimFree, art, action }: BundleTileProps) {
  // Gives access to `badge` and `bonus`, which free offers don't have. The coin line below tests
  // `tile` again, because a null here would not narrow `tile` to a free offer.
  const paidBundle = isPaidBundle(tile) ? tile : null
  // After the last cup a paid bundle loses both its value line and its tagline; free offers keep
  // theirs. Compact tiles drop only the tagline.
  const hasTexts = areTextsCurrent(tile)
  return (
    <li
      className="v-card v-tile bsg-tile"
      data-lifts
      data-kind={tile.kind}
      data-locked={!tile.available}
      data-available={tile.available}
      style={paletteVariables(tile.art)}
      data-testid={testId}
    >
      {paidBundle?.badge && (
        <>
          <span
            className="bsg-badge"
            data-tone={BADGE_TONES[paidBundle.badge] ?? 'default'}
            data-testid={`${testId}-badge`}
          >
            {paidBundle.badge}
          </span>
          <span className="bsg-sparkle" aria-hidden="true" />
        </>
      )}
      <span className="bsg-well" aria-hidden="true">
        <span className="bsg-art" data-bsg-kind={tile.kind}>
          {art ?? <BundleArt kind={tile.kind} />}
        </span>
      </span>
      {isPaidBundle(tile) ? (
        <PaidCoins tile={tile} testId={`${testId}-coins`} />
      ) : (
        <FreeCoins tile={tile} testId={`${testId}-coins`} />
      )}
      <strong className="bsg-name" data-testid={`${testId}-name`}>
        {tile.name}
      </strong>
      {paidBundle?.bonus && (
        <span className="bsg-bonus" data-testid={`${testId}-bonus`}>
          + {paidBundle.bonus}
        </span>
      )}
      {hasTexts && (
        <span className="v-note bsg-value" data-testid={`${testId}-valueline`}>
          {tile.valueLine}
        </span>
      )}
      {action ?? <DefaultAction tile={tile} testId={testId} onClaimFree={onClaimFree} />}
      {hasTexts && !isCompact && (
        <span className="v-note bsg-tagline" data-testid={`${testId}-tagline`}>
          {tile.tagline}
        </span>
      )}
    </li>
  )
}
