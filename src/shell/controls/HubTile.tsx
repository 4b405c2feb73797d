import type { ComponentProps, ReactNode } from 'react'
import { Link } from '../history/Link'
import './HubTile.css'

type HubTileFace = {
  /** One symbol character. */
  icon: string
  heading: string
  text: string
  /** What stands below: a figure, or what pressing it does. */
  children?: ReactNode
}

const Face = ({ icon, heading, text, children }: HubTileFace) => (
  <>
    <span className="v-hub-sign" aria-hidden="true">
      {icon}
    </span>
    <strong className="v-hub-title">{heading}</strong>
    <span className="v-hub-text">{text}</span>
    {children}
  </>
)

/** One of the ways on from a page that is all doors. A grid of them lies flat where `--hub-face` has two columns. */
export const HubTile = ({ icon, heading, text, children, ...rest }: ComponentProps<'button'> & HubTileFace) => (
  <button type="button" {...rest} className="v-card v-tile v-hub-tile" data-lifts>
    <Face {...{ icon, heading, text, children }} />
  </button>
)

/** The same, when it leads to another page. */
export const HubTileLink = ({ icon, heading, text, children, ...rest }: ComponentProps<typeof Link> & HubTileFace) => (
  <Link {...rest} className="v-card v-tile v-hub-tile" data-lifts>
    <Face {...{ icon, heading, text, children }} />
  </Link>
)
