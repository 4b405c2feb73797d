import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { type DeckTheme, deckPaletteStyle } from '../catalogues/deckCatalogue'
import { CoinSign } from '../wallet/CoinSign'
import { DeckMat } from './DeckMat'

type DeckCardProps = {
  deck: DeckTheme
  initial: string
  isOwned: boolean
  isEquipped: boolean
  canAfford: boolean
  onEquip: () => void
  onUnlock: () => void
}

export function DeckCard({ deck, initial, isOwned, isEquipped, canAfford, onEquip, onUnlock }: DeckCardProps) {
  const { id, name, rarity, tagline, unlockCoins } = deck
  return (
    <li
      className="deck-card"
      style={deckPaletteStyle(deck)}
      data-testid={`deck-card-${id}`}
      data-deck-id={id}
      data-equipped={isEquipped}
      data-owned={isOwned}
    >
      {isEquipped && (
        <Chip className="deck-card-equipped" tone="gold" data-testid={`deck-equipped-${id}`}>
          Equipped
        </Chip>
      )}
      <DeckMat initial={initial} />
      <header>
        <h2>{name}</h2>
        <Chip className="deck-rarity" data-rarity={rarity} data-testid={`deck-rarity-${id}`}>
          {rarity.toUpperCase()}
        </Chip>
      </header>
      <p>{tagline}</p>
      {isOwned ? (
        <Button
          size="small"
          tone="green"
          disabled={isEquipped}
          aria-label={`${isEquipped ? 'Equipped' : 'Equip'}: ${name}`}
          data-testid={`deck-equip-${id}`}
          onClick={onEquip}
        >
          {isEquipped ? 'Equipped' : 'Equip'}
        </Button>
      ) : (
        <Button
          size="small"
          tone={canAfford ? 'gold' : 'quiet'}
          aria-label={`Unlock ${name} for ${formatLocalCount(unlockCoins)} coins`}
          data-testid={`deck-unlock-${id}`}
          onClick={onUnlock}
        >
          <CoinSign />
          {formatLocalCount(unlockCoins)}
        </Button>
      )}
    </li>
  )
}
