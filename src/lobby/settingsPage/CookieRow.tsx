import { cookieSettingsOpen } from '../../shell/consent/consent'
import { ActionRow } from '../settingsKit/ActionRow'

/** Opens the cookie settings, in which the player can withdraw the consent. */
export const CookieRow = () => (
  <ActionRow
    testId="settings-cookies"
    name="Cookies"
    desc="Accept or withdraw analytics and marketing cookies"
    actionLabel="Change"
    onAction={() => cookieSettingsOpen.write(true)}
  />
)
