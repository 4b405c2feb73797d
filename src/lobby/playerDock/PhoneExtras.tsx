import type { ReactNode } from 'react'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { lobbyShortcuts } from '../hub/shortcuts'
import '../../shell/controls/layout.css'
import './PhoneExtras.css'

/** Links and offers that do not fit into the lobby on phones. `children` is the button that offers coins for an ad. */
export function PhoneExtras({ children }: { children: ReactNode }) {
  const { routes } = currentProduct()
  return (
    <div className="phone-extras">
      <nav aria-label="More of the game">
        {lobbyShortcuts('phone').map(({ id, label, to, Icon }) => (
          <Link key={id} className="v-row" to={routes[to]} data-testid={`player-dock-link-${id}`}>
            <Icon size={24} title="" />
            {label}
          </Link>
        ))}
      </nav>
      <div className="phone-extras-chest">
        <b className="v-heading">Daily Chest</b>
        {children}
      </div>
    </div>
  )
}
