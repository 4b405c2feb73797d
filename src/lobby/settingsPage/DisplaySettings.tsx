import { currentProduct } from '../../shell/product/product'
import { ENABLED_LOCALES, NATIVE_NAMES } from '../../shell/strings/locales'
import { useStoredLocale } from '../../shell/strings/useStoredLocale'
import { ActionRow } from '../settingsKit/ActionRow'
import { KeyValueRow } from '../settingsKit/KeyValueRow'
import { SelectRow } from '../settingsKit/SelectRow'
import { SettingsSection } from '../settingsKit/SettingsSection'

const LANGUAGES = ENABLED_LOCALES.map((value) => ({ value, label: NATIVE_NAMES[value] }))

export function DisplaySettings() {
  const { routes } = currentProduct()
  const [locale, setLocale] = useStoredLocale()
  return (
    <div className="settings-main">
      <SettingsSection
        id="display"
        title="DISPLAY"
        description="Visual preferences."
        bannerTestId="settings-section-banner"
      >
        <ActionRow
          testId="settings-display-theme"
          name="Theme"
          desc="Felt color and accent"
          actionLabel="Choose a deck"
          to={routes.decks}
        />
        <ActionRow
          testId="settings-display-cardback"
          name="Card back design"
          desc="Shown on opponent decks"
          actionLabel="Choose a back"
          to={routes.cardBacks}
        />
        {LANGUAGES.length > 1 ? (
          <SelectRow
            testId="settings-display-language"
            name="Language"
            desc="Interface language"
            value={locale}
            options={LANGUAGES}
            onChange={setLocale}
          />
        ) : (
          <KeyValueRow testId="settings-display-language" label="Language" value={NATIVE_NAMES[locale]} />
        )}
      </SettingsSection>
    </div>
  )
}
