import { Button } from '../../shell/controls/Button'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import type { DeckTheme } from '../catalogues/deckCatalogue'
import { TransactionButton } from '../player/TransactionButton'
import { CoinIcon } from '../wallet/CoinIcon'

type DeckActionProps = {
  deck: DeckTheme
  isOwned: boolean
  isEquipped: boolean
  canAfford: boolean
  /** True while the purchase is in progress. */
  isBusy: boolean
  onEquip: () => void
  onUnlock: () => void
}

/** Button that equips the deck, or buys it if the player does not own it yet. */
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
    <TransactionButton
      size="small"
      busy={isBusy}
      tone={canAfford ? 'gold' : 'quiet'}
      aria-label={`Unlock ${name} for ${formatLocalCount(unlockCoins)} coins`}
      data-testid={`deck-unlock-${id}`}
      onClick={onUnlock}
    >
      <CoinIcon />
      {formatLocalCount(unlockCoins)}
    </TransactionButton>
  )
}
