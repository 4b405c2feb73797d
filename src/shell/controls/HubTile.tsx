import type { ComponentProps, ReactNode } from 'react'
import { Link } from '../history/Link'
import './HubTile.css'

type HubTileContent = {
  /** A single symbol character. */
  icon: string
  heading: string
  text: string
  /** Content below the text, such as a number or an action label. */
  children?: ReactNode
}

const TileContent = ({ icon, heading, text, children }: HubTileContent) => (
  <>
    <span className="v-hub-sign" aria-hidden="true">
      {icon}
    </span>
    <strong className="v-hub-title">{heading}</strong>
    <span className="v-hub-text">{text}</span>
    {children}
  </>
)

/**
 * A large button with icon, title and text, for pages that mainly lead to other pages. The icon is above the title, or
 * beside it if `--hub-face` defines two columns.
 */
export const HubTile = ({ icon, heading, text, children, ...rest }: ComponentProps<'button'> & HubTileContent) => (
  <button type="button" {...rest} className="v-card v-tile v-hub-tile" data-lifts>
    <TileContent {...{ icon, heading, text, children }} />
  </button>
)

/** A hub tile that links to another page. */
export const HubTileLink = ({
  icon,
  heading,
  text,
  children,
  ...rest
}: ComponentProps<typeof Link> & HubTileContent) => (
  <Link {...rest} className="v-card v-tile v-hub-tile" data-lifts>
    <TileContent {...{ icon, heading, text, children }} />
  </Link>
)
