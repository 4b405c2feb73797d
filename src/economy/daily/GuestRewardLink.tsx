import { ButtonLink } from '../../shell/controls/Button'
import { currentProduct, dockRoutesOf } from '../../shell/product/product'

/** The daily bonus needs an account. Guests get a link to their own daily reward on the progression page. */
export const GuestRewardLink = () => (
  <ButtonLink size="small" to={dockRoutesOf(currentProduct()).daily} data-testid="guest-reward-link">
    Guest reward
  </ButtonLink>
)
