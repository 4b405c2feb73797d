import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { currentProduct } from '../../shell/product/product'
import { CardBackCollection } from '../cardBacks/CardBackCollection'

export const CardBackShopPage = () => (
  <PremiumPageShell
    title="Card Back Vault"
    subtitle="Premium card backs"
    backTo={currentProduct().routes.lobby}
    testId="card-back-shop-page"
  >
    <div data-testid="card-back-shop-root">
      <CardBackCollection />
    </div>
  </PremiumPageShell>
)
