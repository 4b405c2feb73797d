/*
 * Presents one card back in a dialog and lets the player unlock or equip it. The dialog itself
 * draws the art and texts and hands the remaining props to an action area, which follows the
 * running request and shows its error message. Whether the card back is owned or equipped is not
 * stored here but arrives with the tile, so the button changes once the parent passes a new tile.
 * Nothing here closes the dialog after an action, so the player can go on from unlocking to
 * equipping.
 */
import { useEffect, useId, useState } from 'react'
import { CardBackArtMemo } from '../../cardart/backs/CardBackArt'
import { Button } from '../../shell/controls/Button'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Dialog } from '../../shell/controls/Dialog'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { TransactionButton } from '../player/TransactionButton'
import { CoinIcon } from '../wallet/CoinIcon'
import { CardBackRarityBadge } from './CardBackTile'
import type { CardBackActionResult } from './cardBackActions'
import type { CardBackTileState } from './cardBackTiles'
import './CardBackDetailDialog.css'

type CardBackDetailDialogProps = {
  tile: CardBackTileState
  /**
   * Null while the balance is unknown.
   */
  balance: number | null
  /** True for guests. They earn no coins from matches, so the dialog suggests an account. */
  isGuest: boolean
  /**
   * Receives the same price that the button shows. A failure is reported as a result with ok
   * false, whose message appears above the button.
   */
  onUnlock: (backId: string, price: number) => Promise<CardBackActionResult>
  onEquip: (backId: string) => Promise<CardBackActionResult>
  onClose: () => void
}

/**
 * Shows a card back in full size, and as opponents see it. The button to buy or equip it precedes the close button in
 * the DOM, so that it gets the initial focus.
 */
export function CardBackDetailDialog({ tile, onClose, ...action }: CardBackDetailDialogProps) {
  const titleId = useId()
  const { id, name, rarity, tagline, signatureCopy, isAnimated } = tile.visual
  return (
    <Dialog
      onDismiss={onClose}
      labelledBy={titleId}
      className="card-back-dialog"
      testId="card-back-dialog"
      data={{ 'data-rarity': rarity }}
    >
      <div className="v-sheet card-back-detail">
        <div className="card-back-stage" data-animated={isAnimated}>
          <CardBackArtMemo cardBackId={id} width={220} />
        </div>
        <div className="card-back-words">
          <header>
            <h2 className="v-heading" id={titleId}>
              {name}
            </h2>
            <CardBackRarityBadge rarity={rarity} />
          </header>
          <em>{tagline}</em>
          <p>{signatureCopy}</p>
          <figure>
            <figcaption>As opponents will see it</figcaption>
            {['left', 'middle', 'right'].map((position) => (
              <CardBackArtMemo key={position} cardBackId={id} width={position === 'middle' ? 78 : 58} />
            ))}
          </figure>
        </div>
        <CardBackAction tile={tile} {...action} />
        <CloseButton aria-label="Close" onClick={onClose} />
      </div>
    </Dialog>
  )
}

/**
 * The footer stays in place while its control changes, so an error message remains visible next to
 * the button for a retry.
 */
function CardBackAction({ tile, balance, isGuest, onUnlock, onEquip }: Omit<CardBackDetailDialogProps, 'onClose'>) {
  const [runningAction, setRunningAction] = useState<'unlock' | 'equip' | null>(null)
  const [error, setError] = useState<string | null>(null)
  const { visual, owned, equipped, canAfford, priceCoins } = tile
  const price = formatLocalCount(priceCoins)

  // Removes the error message once the player owns the card back. The purchase may have succeeded although its response
  // was lost.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the error is outdated once the card back is owned
  useEffect(() => setError(null), [owned])

  // The action has already started when this function is entered, because the click handlers
  // evaluate onUnlock or onEquip as an argument. This function only follows the outcome.
  async function run(action: 'unlock' | 'equip', outcome: Promise<CardBackActionResult>) {
    setRunningAction(action)
    // Removes the message of an earlier attempt, so that it does not stand beside the busy button
    // during a retry.
    setError(null)
    const result = await outcome
    // Success sets nothing here, because the next button follows from the owned and equipped flags
    // of the new tile.
    if (!result.ok) setError(result.message)
    setRunningAction(null)
  }

  // The order of the checks matters. A running action comes first, so the busy button replaces the
  // clickable one even if the tile changes in the meantime. Equipped comes before owned, and owned
  // before the price, because a card back that the player has needs no coins: with a balance of 0
  // it can still be equipped.
  function renderControl() {
    if (runningAction === 'unlock')
      return (
        <Button tone="gold" busy>
          Unlocking…
        </Button>
      )
    if (runningAction === 'equip')
      return (
        <Button tone="gold" busy>
          Equipping…
        </Button>
      )
    if (equipped)
      return (
        <Button tone="green" disabled data-testid="card-back-equipped">
          Equipped
        </Button>
      )
    if (owned)
      return (
        <Button tone="gold" data-testid="card-back-equip" onClick={() => run('equip', onEquip(visual.id))}>
          Equip this back
        </Button>
      )
    if (canAfford)
      return (
        <TransactionButton
          tone="gold"
          data-testid="card-back-unlock"
          onClick={() => run('unlock', onUnlock(visual.id, priceCoins))}
        >
          <span>
            Unlock for <b>{price}</b> <CoinIcon />
          </span>
        </TransactionButton>
      )
    // Tiles made by cardBackTileState count as affordable when the balance is null, so for them
    // the balance is a number here and the fallback to 0 is not used.
    return (
      <div className="card-back-short" data-testid="card-back-short">
        <strong>Not enough Velmora Coins</strong>
        <span>
          You have <b>{formatLocalCount(balance ?? 0)}</b> · Need <b>{price}</b>
        </span>
        <span>{isGuest ? "Claim today's daily reward" : 'Claim your Daily Bonus + finish a match'} to earn more.</span>
      </div>
    )
  }

  return (
    <footer className="card-back-action">
      {error && (
        <p className="v-field-note" data-tone="danger" role="alert">
          {error}
        </p>
      )}
      {renderControl()}
    </footer>
  )
}
