/*
 * Draws the last part of the settings: a red section with a warning, the sign-out row and the rows
 * for the player's data, then a separate row that leads back to the lobby. It keeps no state.
 */
import { currentProduct } from '../../shell/product/product'
import { ActionRow } from '../settingsKit/ActionRow'
import { DangerNote } from '../settingsKit/DangerNote'
import { SettingsSection } from '../settingsKit/SettingsSection'
import { AccountDataRows } from './AccountDataRows'
import { SignOutRow } from './SignOutRow'

export function AccountActions() {
  // The lobby's path comes from the current product, so it is not fixed here. "Done" only follows
  // this path and has nothing to save.
  const { routes } = currentProduct()
  return (
    <div className="settings-main">
      <SettingsSection
        id="danger"
        tone="danger"
        title="ACCOUNT ACTIONS"
        description="Critical, irreversible."
        bannerTestId="settings-section-banner"
      >
        <DangerNote>
          Danger zone. Export and Delete are permanent — there is no undo. Sign Out only ends this device's session.
        </DangerNote>
        <SignOutRow variant="danger" />
        <AccountDataRows />
      </SettingsSection>
      <ActionRow
        testId="settings-actions-done"
        name="Changes saved automatically"
        desc="Every setting counts from the moment you change it"
        actionLabel="Done"
        to={routes.lobby}
      />
    </div>
  )
}
