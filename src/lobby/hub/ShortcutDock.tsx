import { Link } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { lobbyShortcuts } from './shortcuts'
import './ShortcutDock.css'

/** The pages around the game, one press away. */
export function ShortcutDock() {
  const { routes } = currentProduct()
  return (
    <nav className="lobby-dock" aria-label="More of the game" data-testid="lobby-dock">
      {lobbyShortcuts('hub').map(({ id, label, meta, to, Icon }) => (
        <Link key={id} to={routes[to]} data-shortcut={id} data-testid={`lobby-dock-${id}`}>
          <span className="lobby-dock-medallion">
            <Icon size={22} title="" />
          </span>
          <span>
            <b>{label}</b>
            <small data-testid={`lobby-dock-${id}-meta`}>{meta}</small>
          </span>
        </Link>
      ))}
    </nav>
  )
}
