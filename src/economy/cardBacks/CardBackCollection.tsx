/*
 * Shows all card backs with their standing and opens a dialog for the one that is pressed. The
 * vault hook supplies the tiles, the balance and the actions to unlock and equip, and this code
 * passes the actions on to the dialog. The full layout has a section per rarity and the compact
 * one a tab per rarity, but both draw their tiles with the same function. Only the id of the open
 * card back is kept as state, so the dialog follows each change of the tiles.
 */
import { type ReactNode, useId, useState } from 'react'
import { CARD_BACK_RARITY_ORDER, type CardBackRarity } from '../../cardart/cardBackCatalogue'
import { HeroHead } from '../../shell/controls/HeroHead'
import { Tabs } from '../../shell/controls/Tabs'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { CoinChip } from '../wallet/CoinChip'
import { CoinIcon } from '../wallet/CoinIcon'
import { CardBackDetailDialog } from './CardBackDetailDialog'
import { CardBackRarityBadge, CardBackTile, LockIcon } from './CardBackTile'
import { CARD_BACK_RARITY_STYLES, type CardBackTileState, rarityTone } from './cardBackTiles'
import { useCardBackVault } from './useCardBackVault'
import './CardBackCollection.css'

type CardBackCollectionProps = {
  /** True if the collection is part of another page. It then shows one rarity at a time, without a header. */
  compact?: boolean
}

/** The collection of all card backs, where players preview, buy and equip them. */
export function CardBackCollection({ compact = false }: CardBackCollectionProps) {
  const { tiles, balance, isGuest, unlock, equip } = useCardBackVault()
  const [openId, setOpenId] = useState<string | null>(null)
  // The tile is looked up on each render instead of being stored, so an open dialog receives the
  // new owned, equipped and affordable values after a purchase. If the id is null or not among the
  // tiles, the result is undefined and no dialog appears.
  const openTile = tiles.find((tile) => tile.visual.id === openId)
  // Both layouts use this function, so a press in a tab panel sets the same open id as a press in
  // a section.
  const renderGrid = (visibleTiles: readonly CardBackTileState[]) => (
    <div className="card-back-grid">
      {visibleTiles.map((tile) => (
        <OfferedCardBack key={tile.visual.id} tile={tile} onOpen={setOpenId} />
      ))}
    </div>
  )

  // The dialog is keyed by the card back's id, so a different card back starts without the error
  // message or running action of the previous one.
  return (
    <div className="card-backs" data-testid="card-back-collection" data-mode={compact ? 'embedded' : 'standalone'}>
      {compact ? (
        <RarityTabs tiles={tiles} renderGrid={renderGrid} />
      ) : (
        <>
          <header className="card-backs-header">
            <HeroHead align="start" title="Card Backs" subtitle={`${tiles.length} premium designs`} />
            <CoinChip coins={balance} testId="card-back-coin-balance" />
          </header>
          {CARD_BACK_RARITY_ORDER.map((rarity) => {
            const tilesOfRarity = tiles.filter((tile) => tile.visual.rarity === rarity)
            // Without this check, an empty rarity would leave a heading with "0 backs" and an
            // empty grid.
            if (tilesOfRarity.length === 0) return null
            return (
              <section key={rarity}>
                <CardBackSectionHeader rarity={rarity} count={tilesOfRarity.length} />
                {renderGrid(tilesOfRarity)}
              </section>
            )
          })}
        </>
      )}
      {openTile && (
        <CardBackDetailDialog
          key={openTile.visual.id}
          tile={openTile}
          balance={balance}
          isGuest={isGuest}
          onUnlock={unlock}
          onEquip={equip}
          onClose={() => setOpenId(null)}
        />
      )}
    </div>
  )
}

type OfferedCardBackProps = { tile: CardBackTileState; onOpen: (backId: string) => void }

function OfferedCardBack({ tile, onOpen }: OfferedCardBackProps) {
  const { visual, owned, equipped, priceCoins } = tile
  const price = formatLocalCount(priceCoins)
  // Equipped is checked before owned, because a card back can be both and the label should name
  // the stronger state. The label replaces the button's content for screen readers, so it has to
  // carry the price or standing that is visible on the tile.
  const status = equipped ? 'equipped' : owned ? 'owned, tap to equip' : `unlock for ${price} coins`
  return (
    <CardBackTile
      tile={tile}
      label={`${visual.name} — ${status}`}
      onPress={() => onOpen(visual.id)}
      badge={!owned && <LockIcon />}
    >
      <span className="card-back-tile-facts">
        <CardBackRarityBadge rarity={visual.rarity} />
        <span className="card-back-standing">
          {equipped ? (
            'Equipped'
          ) : owned ? (
            'Owned'
          ) : (
            <>
              {price} <CoinIcon />
            </>
          )}
        </span>
      </span>
    </CardBackTile>
  )
}

const CardBackSectionHeader = ({ rarity, count }: { rarity: CardBackRarity; count: number }) => (
  <header className="card-back-section" style={rarityTone(rarity)}>
    <h3 className="v-heading">{CARD_BACK_RARITY_STYLES[rarity].label}</h3>
    <span>
      {count} {count === 1 ? 'back' : 'backs'}
    </span>
  </header>
)

type RarityTabsProps = {
  tiles: readonly CardBackTileState[]
  renderGrid: (tiles: readonly CardBackTileState[]) => ReactNode
}

function RarityTabs({ tiles, renderGrid }: RarityTabsProps) {
  // Links the tabs to their panel, and stays unique if the page contains several collections.
  const panelId = useId()
  // The function runs only on the first render. The tabs open at the rarity of the equipped card
  // back, or at starter if no tile is equipped, and equipping another card back later does not
  // switch the tab under the player.
  const [rarity, setRarity] = useState<CardBackRarity>(
    () => tiles.find((tile) => tile.equipped)?.visual.rarity ?? 'starter',
  )
  const shownTiles = tiles.filter((tile) => tile.visual.rarity === rarity)
  return (
    <div className="card-back-compact" data-testid="card-back-compact">
      <Tabs
        className="card-back-tabs"
        label="Card back rarities"
        testId="card-back-rarity-tabs"
        selected={rarity}
        onSelect={setRarity}
        panelId={panelId}
        tabs={CARD_BACK_RARITY_ORDER.map((item) => {
          // The label shows owned and total, such as 2/5 for two owned card backs out of five.
          // Unlike a section in the full layout, a rarity without card backs keeps its tab and
          // shows 0/0.
          const tilesOfRarity = tiles.filter((tile) => tile.visual.rarity === item)
          return {
            id: item,
            testId: `card-back-rarity-tab-${item}`,
            label: (
              <span style={rarityTone(item)}>
                {CARD_BACK_RARITY_STYLES[item].label} {tilesOfRarity.filter((tile) => tile.owned).length}/
                {tilesOfRarity.length}
              </span>
            ),
          }
        })}
      />
      <div
        id={panelId}
        role="tabpanel"
        aria-label={`${CARD_BACK_RARITY_STYLES[rarity].label} card backs`}
        data-testid={`card-back-rarity-panel-${rarity}`}
      >
        {renderGrid(shownTiles)}
      </div>
    </div>
  )
}
