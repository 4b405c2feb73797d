import { ButtonLink } from '../../shell/controls/Button'
import { currentProduct, dockRoutesOf } from '../../shell/product/product'

/** The Daily Bonus belongs to accounts. What guests may take each day waits on the progression page. */
export const GuestRewardLink = () => (
  <ButtonLink size="small" to={dockRoutesOf(currentProduct()).daily} data-testid="guest-reward-link">
    Guest reward
  </ButtonLink>
)
