import { ButtonLink } from '../../shell/controls/Button'
import { PRODUCTS } from '../../shell/product/product'
import './kestaniPage.css'

/** Ends the longer pages of 29. `code` is the page's own: "cs", "dk". */
export const BackToLobby = ({ code }: { code: string }) => (
  <ButtonLink
    className="k29-back-to-lobby"
    to={PRODUCTS.kestani29.routes.lobby}
    data-testid={`kestani29-${code}-back-to-lobby`}
  >
    Back to Lobby
  </ButtonLink>
)
