import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { ActionRow } from '../../lobby/settingsKit/ActionRow'
import { SettingsSection } from '../../lobby/settingsKit/SettingsSection'
import { AccountDataRows } from '../../lobby/settingsPage/AccountDataRows'
import { CookieRow } from '../../lobby/settingsPage/CookieRow'
import { PlayerNameRow } from '../../lobby/settingsPage/PlayerNameRow'
import { SignOutRow } from '../../lobby/settingsPage/SignOutRow'
import { PRODUCTS } from '../../shell/product/product'

/** Section of the settings page with the player's name and a button to sign in or out. */
export function KestaniAccountSettings() {
  const isGuest = useIdentity().kind === 'guest'
  return (
    <SettingsSection title="Account" testId="kestani29-settings-account">
      <PlayerNameRow />
      {!isGuest && <SignOutRow />}
      {isGuest && (
        <ActionRow
          testId="kestani29-action-signin"
          name="Sign in"
          desc="Counts your matches and coins on every device."
          actionLabel="Sign in"
          variant="primary"
          to={PRODUCTS.kestani29.routes.signIn}
        />
      )}
      <CookieRow />
    </SettingsSection>
  )
}

/**
 * Section of the settings page with links to export or delete the account's data. It comes last, to avoid accidental
 * clicks.
 */
export const KestaniDataSettings = () =>
  useAuth().status === 'authenticated' && (
    <SettingsSection title="Your data" tone="danger" testId="kestani29-settings-data">
      <AccountDataRows />
    </SettingsSection>
  )
