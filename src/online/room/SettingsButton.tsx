/*
 * Renders a small link to the current product's settings route; its only content is a gear icon,
 * so the `aria-label` is what gives it a readable name.
 */
import { ButtonLink } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import { GearIcon } from '../../table/seats/cornerIcons'
import './SettingsButton.css'

/** The settings button in a page's header. */
export function SettingsButton({ testId }: { testId: string }) {
  return (
    <ButtonLink
      size="small"
      className="settings-action"
      to={currentProduct().routes.settings}
      aria-label="Settings"
      title="Settings"
      data-testid={testId}
    >
      <GearIcon />
    </ButtonLink>
  )
}
