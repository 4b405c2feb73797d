import { useNavigate } from 'react-router'
import { Chip } from '../../shell/controls/Card'
import { pressable } from '../../shell/controls/pressable'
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
        <div className="zoze-lobby__modes">
          {ZOZE_MODE_TILES.map((tile) => (
            <Mode key={tile.testId} {...tile} />
          ))}
        </div>
        <section className="zoze-tile zoze-lobby__rules">
          <h3>Quick Rules</h3>
          <ol>
            {ZOZE_QUICK_RULES.map((rule) => (
              <li key={rule}>{rule}</li>
            ))}
          </ol>
        </section>
        <h2>More</h2>
        <div className="zoze-lobby__shortcuts">
          {ZOZE_SHORTCUT_TILES.map((tile) => (
            <Shortcut key={tile.testId} {...tile} />
          ))}
        </div>
      </div>
    </ZozePageShell>
  )
}

/** A tile that leads somewhere is a button; one for later is only there to be read. */
function useTile(to: string | undefined, className: string) {
  const navigate = useNavigate()
  return to === undefined
    ? { className: `zoze-tile ${className} is-disabled`, 'data-soon': '' }
    : { className: `zoze-tile ${className}`, ...pressable(() => navigate(to)) }
}

function Mode({ eyebrow, title, body, action, isFeatured, testId }: ModeTile) {
  return (
    <div {...useTile(action?.to, 'zoze-mode')} data-featured={isFeatured} data-testid={testId}>
      <p className="zoze-mode__eyebrow">{eyebrow}</p>
      <h3>{title}</h3>
      <p>{body}</p>
      {action ? <span className="zoze-mode__action">{action.cta}</span> : <Chip>Coming Soon</Chip>}
    </div>
  )
}

function Shortcut({ icon, label, meta, to, testId }: ShortcutTile) {
  return (
    <div {...useTile(to, 'zoze-shortcut')} data-testid={testId}>
      <span className="zoze-badge" aria-hidden="true">
        {icon}
      </span>
      <div>
        <h3>{label}</h3>
        <p>{to === undefined ? 'Coming Soon' : meta}</p>
      </div>
    </div>
  )
}
