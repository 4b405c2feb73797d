import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import './CoinChip.css'
import './WalletDisclaimerSheet.css'

const WALLET_DISCLAIMER_TEXT =
  'Velmora Coins and Gems are for in-game entertainment and cosmetic use only. They have no cash value, cannot be withdrawn, transferred, exchanged for real money, or redeemed for real-world prizes.'

/** Explains that coins are not money. */
export function WalletDisclaimerSheet({ onClose }: { onClose: () => void }) {
  return (
    <Dialog onDismiss={onClose} label="Velmora Coins and Gems — about" testId="wallet-disclaimer-sheet">
      <div className="v-sheet wallet-about">
        <span className="wallet-about__coins" aria-hidden="true">
          <i className="coin-disc" />
          <i className="coin-disc" />
          <i className="coin-disc" />
        </span>
        <h2>About Velmora Coins &amp; Gems</h2>
        <p data-testid="wallet-disclaimer-text">{WALLET_DISCLAIMER_TEXT}</p>
        <Button tone="gold" data-testid="wallet-disclaimer-close" onClick={onClose}>
          Got it
        </Button>
      </div>
    </Dialog>
  )
}
