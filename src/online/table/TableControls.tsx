import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'

/** Opens the settings. The table's own settings button presses this one, which is hidden and not in the Tab order. */
export function TableSettingsControl({ onSettingsClick }: { onSettingsClick?: () => void }) {
  const names = { 'aria-label': 'Open settings', title: 'Settings', tabIndex: -1, 'data-testid': 'gprm-pt-settings' }
  return (
    <div role="group" className="v-unseen" aria-label="Table controls" data-testid="gprm-pt-controls">
      {onSettingsClick ? (
        <button type="button" {...names} onClick={onSettingsClick}>
          ⚙
        </button>
      ) : (
        <Link to={currentProduct().routes.settings} {...names}>
          ⚙
        </Link>
      )}
    </div>
  )
}

interface TableBackControlProps {
  to: string
  testId: string
  ariaLabel: string
  title?: string
}

/** A hidden link without a place in the Tab order. The page also shows its own links back. */
export function TableBackControl({ to, testId, ariaLabel, title = ariaLabel }: TableBackControlProps) {
  return (
    <div role="group" className="v-unseen" aria-label="Table back controls" data-testid="gprm-pt-back-chip-group">
      <Link to={to} tabIndex={-1} data-testid={testId} aria-label={ariaLabel} title={title}>
        ←
      </Link>
    </div>
  )
}
