import { ButtonLink } from '../../shell/controls/Button'
import { currentProduct, dockRoutesOf } from '../../shell/product/product'

/** Links guests to the daily reward on the progression page, because the daily bonus needs an account. */
export const GuestRewardLink = () => (
  <ButtonLink size="small" to={dockRoutesOf(currentProduct()).daily} data-testid="guest-reward-link">
    Guest reward
  </ButtonLink>
)
