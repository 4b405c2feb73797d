import { ButtonLink } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import { GearIcon } from '../../table/seats/cornerIcons'
import './SettingsAction.css'

/** The way to the settings, for the right end of a page's top bar. */
export function SettingsAction({ testId }: { testId: string }) {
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
