import { useSearchParams } from 'react-router'
import { RETURNS_ON_BACK } from '../../shell/history/returnsOnBack'
import { currentProduct } from '../../shell/product/product'
import { SelectRow } from '../settingsKit/SelectRow'
import { SettingsPolicyLink } from '../settingsKit/SettingsPolicyLink'
import { SettingsSection } from '../settingsKit/SettingsSection'
import { ToggleRow } from '../settingsKit/ToggleRow'
import { CookieRow } from './CookieRow'

const VISIBILITY_OPTIONS = [
  { value: 'friends', label: 'Friends only' },
  { value: 'public', label: 'Public' },
  { value: 'private', label: 'Private' },
]

export function PrivacySettings() {
  const { name, routes } = currentProduct()
  const isFromLesson = useSearchParams()[0].get('from') === 'lesson'
  const state = isFromLesson ? RETURNS_ON_BACK : undefined
  return (
    <div className="settings-main">
      <SettingsSection
        id="privacy"
        title="PRIVACY"
        description="Who can see you."
        bannerTestId="settings-section-banner"
      >
        <CookieRow />
        <SelectRow
          testId="settings-privacy-visibility"
          name="Profile visibility"
          desc="Who can view your stats"
          // All profiles are public until this setting is available.
          value="public"
          options={VISIBILITY_OPTIONS}
          comingSoon
        />
        <ToggleRow
          testId="settings-privacy-online"
          name="Online status"
          desc={'Show "online" to friends'}
          checked
          comingSoon
        />
        <ToggleRow
          testId="settings-privacy-history"
          name="Match history visible"
          desc="Recent matches on your profile"
          checked
          comingSoon
        />
      </SettingsSection>
      <SettingsSection
        id="policies"
        testId="settings-policies"
        title="POLICIES"
        description="What we do — and never do — with your data and your money."
        bannerTestId="settings-section-banner"
      >
        <SettingsPolicyLink
          testId="settings-link-privacy"
          to={routes.privacy}
          state={state}
          icon="🛡"
          name="Privacy Policy"
          desc="What we collect, how it's used, your choices"
        />
        <SettingsPolicyLink
          testId="settings-link-terms"
          to={routes.terms}
          state={state}
          icon="📜"
          name="Terms of Service"
          desc={`Rules of using ${name}`}
        />
        <SettingsPolicyLink
          testId="settings-link-no-gambling"
          to={routes.noGambling}
          state={state}
          icon="🚫"
          name="No-Gambling Policy"
          desc="Virtual play only — no deposits, no withdrawals, no real-money prizes"
        />
      </SettingsSection>
    </div>
  )
}
