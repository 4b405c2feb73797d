/*
 * Builds the lobby from constant lists of mode tiles, quick rules and shortcut tiles. Both kinds
 * of tile get their behaviour from one shared hook, which either makes the whole tile navigate to
 * its link or marks it as not yet available. Adding a link to a tile's data is therefore enough to
 * activate it here.
 */
import { useNavigate } from 'react-router'
import { Chip } from '../../shell/controls/Card'
import { Panel } from '../../shell/controls/Panel'
import { pressableProps } from '../../shell/controls/pressable'
import { Tile, TileGrid } from '../../shell/controls/TileGrid'
import { ZozePageShell } from '../brand/ZozePageShell'
import {
  type ModeTile,
  type ShortcutTile,
  ZOZE_MODE_TILES,
  ZOZE_QUICK_RULES,
  ZOZE_SHORTCUT_TILES,
} from '../lobby/tiles'
import './ZozeLobbyPage.css'

export function ZozeLobbyPage() {
  return (
    <ZozePageShell title="Sarvel Lobby" backTo="/zoze">
      <div className="zoze-lobby" data-testid="zoze-lobby">
        <h2>Play</h2>
        <TileGrid>
          {ZOZE_MODE_TILES.map((tile) => (
            <ModeTileButton key={tile.testId} {...tile} />
          ))}
        </TileGrid>
        <Panel>
          <h3>Quick Rules</h3>
          <ol>
            {ZOZE_QUICK_RULES.map((rule) => (
              <li key={rule}>{rule}</li>
            ))}
          </ol>
        </Panel>
        <h2>More</h2>
        <TileGrid>
          {ZOZE_SHORTCUT_TILES.map((tile) => (
            <ShortcutTileButton key={tile.testId} {...tile} />
          ))}
        </TileGrid>
      </div>
    </ZozePageShell>
  )
}

/** Returns the props of a tile. Tiles with a link are buttons; "coming soon" tiles are plain text. */
function useTile(to: string | undefined, className: string) {
  // Called before the link is checked, because React requires hooks to run in the same order on
  // each render.
  const navigate = useNavigate()
  // Without a link, "zoze-mode" becomes "zoze-mode is-disabled" and the tile gets no press
  // handling. The empty `data-soon` value still renders the attribute.
  return to === undefined
    ? { className: `${className} is-disabled`, 'data-soon': '' }
    : { className, lifts: true, ...pressableProps(() => navigate(to)) }
}

/**
 * A missing `action` disables the tile through `useTile` and also replaces the call to action with
 * a chip. The call to action is a plain span, since the tile around it handles the press.
 */
function ModeTileButton({ eyebrow, title, body, action, isFeatured, testId }: ModeTile) {
  return (
    <Tile as="div" {...useTile(action?.to, 'zoze-mode')} data-featured={isFeatured} data-testid={testId}>
      <p className="zoze-mode__eyebrow">{eyebrow}</p>
      <h3>{title}</h3>
      <p>{body}</p>
      {action ? (
        <span className="v-button" data-tone={isFeatured ? 'gold' : 'quiet'} data-size="small">
          {action.cta}
        </span>
      ) : (
        <Chip>Coming Soon</Chip>
      )}
    </Tile>
  )
}

/**
 * Without a link, "Coming Soon" replaces `meta`, so a text set there stays hidden until the tile
 * gets a link.
 */
function ShortcutTileButton({ icon, label, meta, to, testId }: ShortcutTile) {
  return (
    <Tile as="div" {...useTile(to, 'zoze-shortcut')} data-testid={testId}>
      <span className="zoze-badge" aria-hidden="true">
        {icon}
      </span>
      <div>
        <h3>{label}</h3>
        <p>{to === undefined ? 'Coming Soon' : meta}</p>
      </div>
    </Tile>
  )
}
