import { memo } from 'react'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { lobbyShortcuts, type ShortcutId } from './shortcuts'
import '../../shell/controls/controls.css'
import '../../shell/controls/layout.css'
import './ShortcutDock.css'

type ShortcutDockProps = {
  listName?: 'hub' | 'all'
  /** Texts below the names of shortcuts, by shortcut id. Used by products for which the default text would be wrong. */
  notes?: Partial<Record<ShortcutId, string>>
}

/** Links from the lobby to other pages, such as rewards, store and friends. */
export const ShortcutDock = memo(function ShortcutDock({ listName = 'hub', notes = {} }: ShortcutDockProps) {
  const testId = useTestId()
  const { routes } = currentProduct()
  return (
    <nav className="lobby-dock" aria-label="More of the game" data-testid={testId('lobby-dock')}>
      {lobbyShortcuts(listName).map(({ id, label, meta, to, Icon }) => (
        <Link
          key={id}
          className="v-card v-tile"
          to={routes[to]}
          data-lifts
          data-shortcut={id}
          data-testid={testId(`lobby-dock-${id}`)}
        >
          <span className="lobby-dock-medallion">
            <Icon size={22} title="" />
          </span>
          <span>
            <b className="v-line">{label}</b>
            <small className="v-note v-line" data-testid={testId(`lobby-dock-${id}-meta`)}>
              {notes[id] ?? meta}
            </small>
          </span>
        </Link>
      ))}
    </nav>
  )
})
