/*
 * Shows either the hub with its cards or the group behind one card. `useOpenPart` holds the id of
 * the open card, the id finds the card, and the card's `page` finds the position in the pager.
 * Cards and pages are separate lists, so a card may carry a different id from the page it opens.
 * The bottom dock belongs to the hub and disappears while a group is open.
 */
import type { ReactNode } from 'react'
import { useSearchParams } from 'react-router'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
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
import { SETTINGS_HUB_CARDS, type SettingsPageId } from '../settingsPage/settingsHubCards'
import './SettingsPage.css'

/** Settings page: an overview of all groups of settings, or the group that is open. */
export function SettingsPage() {
  const [query] = useSearchParams()
  // `lastId` outlives the closing of a group and goes to the hub, which can then put the focus
  // back on the card that was used.
  const { openId, lastId, open, close } = useOpenPart()
  // Players who opened the settings during a lesson return to the lesson.
  const backTo = query.get('from') === 'lesson' ? 'back' : '/lobby'
  // Without an open card, or with an id that matches none, this is undefined and the hub is shown.
  const card = SETTINGS_HUB_CARDS.find(({ id }) => id === openId)
  // The sheet is split off because it is rendered beside the page shell, whichever group is open.
  // The remaining values become the props of the notification page.
  const { sheet, ...notifications } = useNotificationSettings()
  // The order of the keys is the order of the pages and decides the index for the pager: account
  // is 0, gameplay 1, sound 2, display 3. The 'controls' card has the page 'display' and so gives
  // index 3. `satisfies` turns a missing page id into a type error.
  const pages = Object.entries({
    account: <AccountSettings />,
    gameplay: <GameplaySettings />,
    sound: <SoundSettings />,
    display: <DisplaySettings />,
    notifications: <NotificationSettings {...notifications} />,
    privacy: <PrivacySettings />,
    actions: <AccountActions />,
    invite: <InviteSettings />,
  } satisfies Record<SettingsPageId, ReactNode>)

  // `hasBottomDock` and the dock further down both depend on `card` and have to change together.
  return (
    <>
      <PremiumPageShell
        title="Settings"
        subtitle="Sound · Haptics · Language · Privacy"
        backTo={backTo}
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
            onBack={close}
          >
            <LandscapePages
              chromeless
              totalLabel="Settings"
              testId="settings-pager"
              controlledIndex={pages.findIndex(([id]) => id === card.page)}
            >
              {pages.map(([id, page]) => (
                <LandscapePage key={id} testId={`settings-page-${id}`}>
                  {page}
                </LandscapePage>
              ))}
            </LandscapePages>
          </PremiumSettingsDetailShell>
        ) : (
          <SettingsHub onOpen={open} lastOpenedId={lastId} />
        )}
      </PremiumPageShell>
      {!card && <PremiumBottomDock activeRoute="/settings" testId="settings-premium-dock" />}
      {sheet}
    </>
  )
}

/**
 * Defined after its use, which works because `SettingsPage` reads it only when it renders, after
 * the module has loaded.
 */
const InviteSettings = () => (
  <SettingsSection
    id="invite"
    testId="settings-group-invite"
    title="SHARE VELMORA 304"
    description="Send a friend a link to the game. They land on the public site and can play instantly — no account required."
    bannerTestId="settings-section-banner"
  >
    <AppInviteShareRow testId="settings-app-invite-share" />
  </SettingsSection>
)
