import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { AppInviteShareRow } from '../../social/appInvite/AppInviteShareRow'
import { useNotificationSettings } from '../notifications/useNotificationSettings'
import { PremiumSettingsDetailShell } from '../settingsKit/PremiumSettingsDetailShell'
import { SettingsPrimitivesStyle } from '../settingsKit/SettingsPrimitivesStyle'
import { SettingsSection } from '../settingsKit/SettingsSection'
import { AccountActions } from '../settingsPage/AccountActions'
import { AccountSettings } from '../settingsPage/AccountSettings'
import { DisplaySettings } from '../settingsPage/DisplaySettings'
import { GameplaySettings } from '../settingsPage/GameplaySettings'
import { NotificationSettings } from '../settingsPage/NotificationSettings'
import { PrivacySettings } from '../settingsPage/PrivacySettings'
import { SettingsHub } from '../settingsPage/SettingsHub'
import { SoundSettings } from '../settingsPage/SoundSettings'
import { SETTINGS_HUB_CARDS } from '../settingsPage/settingsHubCards'
import './SettingsPage.css'

/** All settings: a hub of cards, and a page behind each. */
export function SettingsPage() {
  const [query] = useSearchParams()
  const [openId, setOpenId] = useState<string | null>(null)
  const [lastId, setLastId] = useState<string | null>(null)
  const isFromZoze = query.get('from') === 'zoze'
  const card = SETTINGS_HUB_CARDS.find(({ id }) => id === openId)
  const { sheet, ...notifications } = useNotificationSettings()

  return (
    <>
      <PremiumPageShell
        title="Settings"
        subtitle="Sound · Haptics · Language · Privacy"
        backTo={isFromZoze ? '/zoze/lobby' : '/lobby'}
        noScroll
        hasBottomDock={!card}
        testId="settings-page"
      >
        <SettingsPrimitivesStyle />
        {card ? (
          <PremiumSettingsDetailShell
            title={card.title}
            icon={card.icon}
            testId={`settings-detail-${card.id}`}
            onBack={() => {
              setLastId(openId)
              setOpenId(null)
            }}
          >
            <LandscapePages chromeless totalLabel="Settings" testId="settings-pager" controlledIndex={card.pageIndex}>
              <LandscapePage testId="settings-page-account">
                <AccountSettings />
              </LandscapePage>
              <LandscapePage testId="settings-page-gameplay">
                <GameplaySettings hasPacingTimes={!isFromZoze} />
              </LandscapePage>
              <LandscapePage testId="settings-page-sound">
                <SoundSettings />
              </LandscapePage>
              <LandscapePage testId="settings-page-display">
                <DisplaySettings />
              </LandscapePage>
              <LandscapePage testId="settings-page-notifications">
                <NotificationSettings {...notifications} />
              </LandscapePage>
              <LandscapePage testId="settings-page-privacy">
                <PrivacySettings />
              </LandscapePage>
              <LandscapePage testId="settings-page-actions">
                <AccountActions />
              </LandscapePage>
              <LandscapePage testId="settings-page-invite">
                <SettingsSection
                  id="invite"
                  testId="settings-group-invite"
                  title="SHARE VELMORA 304"
                  description="Send a friend a link to the game. They land on the public site and can play instantly — no account required."
                  bannerTestId="settings-section-banner"
                >
                  <AppInviteShareRow testId="settings-app-invite-share" />
                </SettingsSection>
              </LandscapePage>
            </LandscapePages>
          </PremiumSettingsDetailShell>
        ) : (
          <SettingsHub onOpen={setOpenId} cameFrom={lastId} />
        )}
      </PremiumPageShell>
      {!card && <PremiumBottomDock activeRoute="/settings" testId="settings-premium-dock" />}
      {sheet}
    </>
  )
}
