/*
 * Draws a card back as a tile with its art and name, and provides the rarity badge and lock that
 * go with it. The tile builds its attributes and content once and then puts them into a button or
 * a plain element, depending on whether there is a press handler. It keeps no state of its own.
 */
import type { ReactNode } from 'react'
import { CardBackArtMemo } from '../../cardart/backs/CardBackArt'
import type { CardBackRarity } from '../../cardart/cardBackCatalogue'
import { Chip } from '../../shell/controls/Card'
import { useTestId } from '../../shell/product/testIds'
import { CARD_BACK_RARITY_STYLES, type CardBackTileState, rarityTone } from './cardBackTiles'
import './CardBackTile.css'

export const CardBackRarityBadge = ({ rarity }: { rarity: CardBackRarity }) => (
  <Chip className="card-back-rarity" style={rarityTone(rarity)}>
    {CARD_BACK_RARITY_STYLES[rarity].label}
  </Chip>
)

/**
 * Only three fields of the tile state are needed, so a tile can be drawn without a price or
 * balance.
 */
type CardBackTileProps = {
  tile: Pick<CardBackTileState, 'visual' | 'owned' | 'equipped'>
  label?: string
  /** Without a handler the tile is not clickable. */
  onPress?: () => void
  /** Content in the corner of the picture. */
  badge?: ReactNode
  testId?: string
  /** Content below the name. */
  children?: ReactNode
}

/** Tile of a card back. The parent element needs the class `card-back-grid`. */
export function CardBackTile({ tile, label, onPress, badge, testId, children }: CardBackTileProps) {
  const { visual, owned, equipped } = tile
  const testIdOf = useTestId()
  // Without a handler data-lifts is undefined, and React leaves the attribute out. The owned and
  // equipped flags are written as the texts "true" and "false", so selectors have to compare the
  // value and not just the presence of the attribute.
  const elementProps = {
    className: 'v-card v-tile card-back-tile',
    'data-lifts': onPress && true,
    'data-testid': testIdOf(testId ?? `card-back-tile-${visual.id}`),
    'data-back-id': visual.id,
    'data-owned': owned,
    'data-equipped': equipped,
    'data-rarity': visual.rarity,
  }
  const content = (
    <>
      <span className="card-back-tile-art">
        <CardBackArtMemo cardBackId={visual.id} width={148} />
        {badge}
      </span>
      <strong className="v-heading">{visual.name}</strong>
      {children}
    </>
  )
  // The label is used only for the button, so a plain tile is read out through its content.
  if (!onPress) return <div {...elementProps}>{content}</div>
  return (
    <button type="button" aria-label={label} {...elementProps} onClick={onPress}>
      {content}
    </button>
  )
}

export const LockIcon = () => (
  <svg className="card-back-lock" viewBox="0 0 24 24" width="30" height="30" aria-hidden="true">
    <circle cx="12" cy="12" r="11.5" fill="#0a1712" stroke="#c9962f" />
    <path d="M9 11V9a3 3 0 0 1 6 0v2" fill="none" stroke="#f1d27a" strokeWidth="1.6" />
    <rect x="7.5" y="11" width="9" height="6.5" rx="1.4" fill="#f1d27a" />
  </svg>
)
