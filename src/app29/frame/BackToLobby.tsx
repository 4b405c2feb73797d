import { ButtonLink } from '../../shell/controls/Button'
import { PRODUCTS } from '../../shell/product/product'
import './kestaniPage.css'

/**
 * Link to the lobby at the end of long pages. `code` is the short code of the page in test ids, such as "cs" or "dk".
 */
export const BackToLobby = ({ code }: { code: string }) => (
  <ButtonLink
    className="k29-back-to-lobby"
    to={PRODUCTS.kestani29.routes.lobby}
    data-testid={`kestani29-${code}-back-to-lobby`}
  >
    Back to Lobby
  </ButtonLink>
)
