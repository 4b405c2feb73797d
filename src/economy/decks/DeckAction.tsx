import { Button } from '../../shell/controls/Button'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import type { DeckTheme } from '../catalogues/deckCatalogue'
import { DealButton } from '../player/DealButton'
import { CoinSign } from '../wallet/CoinSign'

type DeckActionProps = {
  deck: DeckTheme
  isOwned: boolean
  isEquipped: boolean
  canAfford: boolean
  /** It is being bought. */
  isBusy: boolean
  onEquip: () => void
  onUnlock: () => void
}

/** Wears a deck that is the player's, and buys one that isn't. */
export function DeckAction({ deck, isOwned, isEquipped, canAfford, isBusy, onEquip, onUnlock }: DeckActionProps) {
  const { id, name, unlockCoins } = deck
  if (isOwned)
    return (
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
    )
  return (
    <DealButton
      size="small"
      busy={isBusy}
      tone={canAfford ? 'gold' : 'quiet'}
      aria-label={`Unlock ${name} for ${formatLocalCount(unlockCoins)} coins`}
      data-testid={`deck-unlock-${id}`}
      onClick={onUnlock}
    >
      <CoinSign />
      {formatLocalCount(unlockCoins)}
    </DealButton>
  )
}
