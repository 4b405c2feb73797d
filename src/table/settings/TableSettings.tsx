import { ActionRow } from '../../lobby/settingsKit/ActionRow'
import { SettingsPrimitivesStyle } from '../../lobby/settingsKit/SettingsPrimitivesStyle'
import { type MotionSwitch, SoundSettings } from '../../lobby/settingsPage/SoundSettings'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Dialog } from '../../shell/controls/Dialog'
import { useOpenPage } from '../../shell/history/useOpenPage'
import { currentProduct } from '../../shell/product/product'
import './TableSettings.css'

interface TableSettingsProps {
  onClose: () => void
  /** A warning about what the player loses by leaving the table for the page with all settings. */
  loss?: string
  /** The path of the page with all settings. */
  path?: string
  /** Called when the player chooses "All settings". By default, opens the page with all settings. */
  onAllSettings?: () => void
  motion?: MotionSwitch
}

/** The settings that can be changed during a match. All others are on a separate page, which ends the match. */
export function TableSettings(props: TableSettingsProps) {
  const openPage = useOpenPage()
  const { onClose, loss = 'Going there ends this match.', path = currentProduct().routes.settings } = props
  const openAllSettings = () => {
    onClose()
    openPage(path)
  }
  const { onAllSettings = openAllSettings } = props
  return (
    <Dialog className="table-settings" label="Settings" testId="table-settings" onDismiss={onClose}>
      <SettingsPrimitivesStyle />
      <div className="v-sheet table-settings__sheet">
        <header className="table-settings__head">
          <h2>Settings</h2>
          <CloseButton
            isInHeading
            onClick={onClose}
            aria-label="Back to the table"
            data-testid="table-settings-close"
          />
        </header>
        <div className="table-settings__body psds-panel">
          <SoundSettings motion={props.motion} />
          <ActionRow
            name="All settings"
            desc={`They are on a page of their own. ${loss}`}
            actionLabel="Leave the table"
            variant="danger"
            testId="table-settings-all"
            onAction={onAllSettings}
          />
        </div>
      </div>
    </Dialog>
  )
}
