import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'

/** Opens the settings. The button is visually hidden and exists for keyboards and screen readers. */
export function TableSettingsControl({ onSettingsClick }: { onSettingsClick?: () => void }) {
  const names = { 'aria-label': 'Open settings', title: 'Settings', 'data-testid': 'gprm-pt-settings' }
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

export function TableBackControl({ to, testId, ariaLabel, title = ariaLabel }: TableBackControlProps) {
  return (
    <div role="group" className="v-unseen" aria-label="Table back controls" data-testid="gprm-pt-back-chip-group">
      <Link to={to} data-testid={testId} aria-label={ariaLabel} title={title}>
        ←
      </Link>
    </div>
  )
}
