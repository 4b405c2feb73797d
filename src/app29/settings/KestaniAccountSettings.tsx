import { useAuth } from '../../accounts/session/useAuth'
import { useWhoPlays } from '../../accounts/session/whoPlays'
import { ActionRow } from '../../lobby/settingsKit/ActionRow'
import { SettingsSection } from '../../lobby/settingsKit/SettingsSection'
import { AccountDataRows } from '../../lobby/settingsPage/AccountDataRows'
import { PlayerNameRow } from '../../lobby/settingsPage/PlayerNameRow'
import { SignOutRow } from '../../lobby/settingsPage/SignOutRow'
import { PRODUCTS } from '../../shell/product/product'

/** Who plays, and the way into the account or out of it. */
export function KestaniAccountSettings() {
  const isGuest = useWhoPlays().kind === 'guest'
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
    </SettingsSection>
  )
}

/** Last on the page: nobody comes for it by chance. */
export const KestaniDataSettings = () =>
  useAuth().status === 'authenticated' && (
    <SettingsSection title="Your data" tone="danger" testId="kestani29-settings-data">
      <AccountDataRows />
    </SettingsSection>
  )
