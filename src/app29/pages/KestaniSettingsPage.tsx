/*
 * Puts together the settings page of Kestani 29 from sections for account, sound, table, links,
 * status and data. The sections get no props from this page, so each looks after its own values;
 * the page itself adds the link list, the status rows and the reset. Resetting saves a fresh copy
 * of `KESTANI_PREFS_DEFAULTS`, so the shared constant itself is not handed out. It goes through
 * `saveKestaniPrefs` alone, which is why the row can promise that the shared sound and music
 * settings stay.
 */
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { KESTANI_PAGE_SETTINGS } from '../../game29/frame/kestaniPageSettings'
import { KESTANI_PREFS_DEFAULTS, saveKestaniPrefs } from '../../game29/prefs/kestaniPrefs'
import { ActionRow } from '../../lobby/settingsKit/ActionRow'
import { KeyValueRow } from '../../lobby/settingsKit/KeyValueRow'
import { SettingsPolicyLink } from '../../lobby/settingsKit/SettingsPolicyLink'
import { SettingsSection } from '../../lobby/settingsKit/SettingsSection'
import { PRODUCTS } from '../../shell/product/product'
import { InfoPanel } from '../../site/info/InfoPanel'
import { KestaniAccountSettings, KestaniDataSettings } from '../settings/KestaniAccountSettings'
import { KestaniTableSettings } from '../settings/KestaniTableSettings'
import { PACING_OPTIONS } from '../settings/kestaniPrefOptions'
import { SharedSoundSettings } from '../settings/SharedSoundSettings'
import './KestaniSettingsPage.css'

const { routes } = PRODUCTS.kestani29

const TEST_IDS = { panel: 'settings-detail-shell', body: 'settings-body', hero: 'settings-hero' }

/**
 * Each entry holds icon, name, description, target and id, in that order, because the page unpacks
 * them by position. `as const` makes them fixed tuples; without it every position would have the
 * same widened type. The id serves as React key and as the end of the test id, so it must be
 * unique.
 */
const LINKS = [
  ['✦', 'About Kestani 29', 'Heritage, credits, version, publisher.', routes.about, 'about'],
  ['📜', 'Rules', 'Certified ruleset — 10 chapters.', routes.rules, 'rules'],
  ['👤', 'Profile', 'Name, avatar, career stats.', routes.profile, 'profile'],
  ['🛡', 'Privacy Policy', 'Shared with the rest of the Orvelle studio.', routes.privacy, 'privacy'],
  ['🚫', 'No-Gambling Policy', 'Virtual play only — no deposits, no withdrawals.', routes.noGambling, 'no-gambling'],
] as const

/**
 * The label is looked up from the default value, so the status row follows when the default pacing
 * or its wording changes. It shows the default and not the player's current choice. If no option
 * has that value, the result is undefined and the row has no text.
 */
const DEFAULT_PACING = PACING_OPTIONS.find(({ value }) => value === KESTANI_PREFS_DEFAULTS.pacing)?.label

/** Settings of Kestani 29. Each change is saved immediately. */
export const KestaniSettingsPage = () => (
  <KestaniHubFrame page="settings">
    <InfoPanel
      title="Kestani 29 Settings"
      icon="⚙"
      back={KESTANI_PAGE_SETTINGS.settings.back}
      testIds={TEST_IDS}
      hero={{
        logo: <Kestani29Coin29 />,
        text: <em>Tune the Bengali partnership table to your taste.</em>,
        below: <Bn>তোমার পছন্দ অনুযায়ী সাজাও</Bn>,
      }}
    >
      <KestaniAccountSettings />
      <SharedSoundSettings />
      <KestaniTableSettings />
      <SettingsSection title="More" description="Heritage · Rules · Profile · Legal." testId="kestani29-settings-meta">
        {LINKS.map(([icon, name, desc, to, id]) => (
          <SettingsPolicyLink key={id} {...{ icon, name, desc, to }} testId={`kestani29-settings-link-${id}`} />
        ))}
      </SettingsSection>
      <SettingsSection title="Status" testId="kestani29-settings-info">
        <KeyValueRow
          label="Sibling build"
          value={<span data-testid="kestani29-settings-sibling-status">Kestani 29 v1 · early access</span>}
        />
        <KeyValueRow label="Pacing default" value={DEFAULT_PACING} />
        <ActionRow
          testId="kestani29-action-reset"
          name="Reset Kestani 29 settings"
          desc="Restores pacing, motion and display. Sound and music, shared with Velmora 304, stay."
          actionLabel="Reset"
          variant="danger"
          onAction={() => saveKestaniPrefs({ ...KESTANI_PREFS_DEFAULTS })}
        />
      </SettingsSection>
      <KestaniDataSettings />
    </InfoPanel>
  </KestaniHubFrame>
)
