/*
 * Renders the links from the lobby to the other pages: the shared shortcut dock with notes for
 * this product, and a row of text links below it. A guest also gets a link to sign in, at the head
 * of that row. The caller decides who is a guest.
 */
import { ShortcutDock } from '../../lobby/hub/ShortcutDock'
import { Link } from '../../shell/history/Link'
import { PRODUCTS } from '../../shell/product/product'
import './LobbyPageLinks.css'

const { routes } = PRODUCTS.kestani29

/** Notes below the links to pages that offer less in Kestani 29 than in 304. */
const LINK_NOTES = {
  rewards: 'Level & coins',
  store: 'Coming soon',
  friends: 'Invite',
  wheel: 'Next season',
  clubs: 'Largest clubs',
  tournaments: 'Coming soon',
  events: 'Coming soon',
}

/**
 * Shown in this order, with the route as key, so a route may appear only once. The private tables
 * are listed here because their mode tile has no action and leads nowhere.
 */
const EXTRA_LINKS = [
  { label: 'Private tables (soon)', to: routes.privateTable },
  { label: 'Settings', to: routes.settings },
  { label: 'News', to: routes.news },
  { label: 'Support', to: routes.support },
  { label: 'About', to: routes.about },
  { label: 'Press kit', to: routes.press },
]

/** Links to all other pages of the product. */
export const LobbyPageLinks = ({ isGuest }: { isGuest: boolean }) => (
  <div className="k29-lobby-rooms">
    <ShortcutDock listName="all" notes={LINK_NOTES} />
    <nav className="k29-lobby-desk" aria-label="Settings and help">
      {isGuest && (
        <Link className="v-link" to={routes.signIn}>
          Sign in
        </Link>
      )}
      {EXTRA_LINKS.map(({ label, to }) => (
        <Link key={to} className="v-link" to={to}>
          {label}
        </Link>
      ))}
    </nav>
  </div>
)
