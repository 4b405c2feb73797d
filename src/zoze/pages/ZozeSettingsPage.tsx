/*
 * Arranges shared settings controls into sound, gameplay and privacy sections for this game. The
 * page keeps no state and passes no change handlers, so reading and saving values is left to the
 * controls. What it adds is the wording for this game and two switches: no music setting, and no
 * bot times in the pacing selector. The back link leads to the lobby.
 */
import { MatchPacingSelector } from '../../lobby/pacing/MatchPacingSelector'
import { SettingsPolicyLink } from '../../lobby/settingsKit/SettingsPolicyLink'
import { SettingsPrimitivesStyle } from '../../lobby/settingsKit/SettingsPrimitivesStyle'
import { SettingsSection } from '../../lobby/settingsKit/SettingsSection'
import { CookieRow } from '../../lobby/settingsPage/CookieRow'
import { LegalHighlightRow } from '../../lobby/settingsPage/LegalHighlightRow'
import { SoundSettings } from '../../lobby/settingsPage/SoundSettings'
import { RETURNS_ON_BACK } from '../../shell/history/returnsOnBack'
import { PRODUCTS } from '../../shell/product/product'
import { ZozePageShell } from '../brand/ZozePageShell'

/**
 * Read once when the module loads. The two policy links below use these routes and pass the same
 * navigation state.
 */
const { privacy, terms } = PRODUCTS.velmora304.routes

/** The settings that apply to Zoze. All games on this device share these settings. */
export const ZozeSettingsPage = () => (
  <ZozePageShell title="Settings" backTo="/zoze/lobby">
    <div className="psds-panel" data-testid="zoze-settings">
      <SettingsPrimitivesStyle />
      <SoundSettings
        hasMusic={false}
        soundText="Card flicks, trump choice, trick wins"
        hapticsText="Vibration on card play"
      />
      <SettingsSection title="GAMEPLAY" description="How the game behaves at the table.">
        <LegalHighlightRow />
        <MatchPacingSelector showsBotTimes={false} />
      </SettingsSection>
      <SettingsSection title="PRIVACY">
        <CookieRow />
        <SettingsPolicyLink
          to={privacy}
          state={RETURNS_ON_BACK}
          icon="🛡"
          name="Privacy Policy"
          desc="What we collect, how it's used, your choices"
        />
        <SettingsPolicyLink
          to={terms}
          state={RETURNS_ON_BACK}
          icon="📜"
          name="Terms of Service"
          desc="The rules for all our games"
        />
      </SettingsSection>
    </div>
  </ZozePageShell>
)
