import { CardBackArtMemo } from '../../cardart/backs/CardBackArt'
import type { CardBackRarity } from '../../cardart/cardBackCatalogue'
import { Chip } from '../../shell/controls/Card'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { CoinSign } from '../wallet/CoinSign'
import { CARD_BACK_RARITY_STYLES, type CardBackTileState, rarityTone } from './cardBackTiles'

export const CardBackRarityBadge = ({ rarity }: { rarity: CardBackRarity }) => (
  <Chip className="card-back-rarity" style={rarityTone(rarity)}>
    {CARD_BACK_RARITY_STYLES[rarity].label}
  </Chip>
)

type CardBackTileProps = { tile: CardBackTileState; onOpen: (backId: string) => void }

export function CardBackTile({ tile, onOpen }: CardBackTileProps) {
  const { visual, owned, equipped, priceCoins } = tile
  const { id, name, rarity } = visual
  const price = formatLocalCount(priceCoins)
  const standing = equipped ? 'equipped' : owned ? 'owned, tap to equip' : `unlock for ${price} coins`
  return (
    <button
      type="button"
      className="card-back-tile"
      aria-label={`${name} — ${standing}`}
      data-testid={`card-back-tile-${id}`}
      data-back-id={id}
      data-owned={owned}
      data-equipped={equipped}
      data-rarity={rarity}
      onClick={() => onOpen(id)}
    >
      <span className="card-back-tile-art">
        <CardBackArtMemo cardBackId={id} width={148} />
        {!owned && <LockSign />}
      </span>
      <strong>{name}</strong>
      <span className="card-back-tile-facts">
        <CardBackRarityBadge rarity={rarity} />
        <span className="card-back-standing">
          {equipped ? (
            'Equipped'
          ) : owned ? (
            'Owned'
          ) : (
            <>
              {price} <CoinSign />
            </>
          )}
        </span>
      </span>
    </button>
  )
}

const LockSign = () => (
  <svg className="card-back-lock" viewBox="0 0 24 24" width="30" height="30" aria-hidden="true">
    <circle cx="12" cy="12" r="11.5" fill="#0a1712" stroke="#c9962f" />
    <path d="M9 11V9a3 3 0 0 1 6 0v2" fill="none" stroke="#f1d27a" strokeWidth="1.6" />
    <rect x="7.5" y="11" width="9" height="6.5" rx="1.4" fill="#f1d27a" />
  </svg>
)
