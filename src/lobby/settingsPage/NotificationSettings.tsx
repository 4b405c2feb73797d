import { currentProduct } from '../../shell/product/product'
import type { NotificationPreferences } from '../notifications/notificationPrefsStore'
import {
  NOTIFICATION_ACCESS_TEXTS,
  type NotificationSettings as Settings,
} from '../notifications/useNotificationSettings'
import { ActionRow } from '../settingsKit/ActionRow'
import { KeyValueRow } from '../settingsKit/KeyValueRow'
import { SettingsSection } from '../settingsKit/SettingsSection'
import { ToggleRow } from '../settingsKit/ToggleRow'

type NotificationCategory = {
  id: keyof NotificationPreferences['categories']
  testId: string
  name: string
  desc: string
}

const CATEGORIES: readonly NotificationCategory[] = [
  {
    id: 're_engagement',
    testId: 'settings-notif-re-engagement',
    name: 'Re-engagement reminders',
    desc: 'A gentle nudge to return to your table',
  },
  {
    id: 'daily_bonus',
    testId: 'settings-notif-daily-bonus',
    name: 'Daily bonus reminders',
    desc: 'When your Daily Coins are ready to claim',
  },
  {
    id: 'private_table_invite',
    testId: 'settings-notif-private-invite',
    name: 'Private table invites',
    desc: 'When a friend invites you to a private table',
  },
  {
    id: 'tournament_reminder',
    testId: 'settings-notif-tournament',
    name: 'Tournament reminders',
    desc: 'A heads-up before your tournament starts',
  },
  {
    id: 'reconnect_safety',
    testId: 'settings-notif-reconnect-safety',
    name: 'Reconnect & session safety',
    desc: "If you leave a table, we'll help you rejoin",
  },
]

const formatHour = (hour: number) => `${String(hour).padStart(2, '0')}:00`

export function NotificationSettings({ access, preferences, enable, setOn }: Omit<Settings, 'sheet'>) {
  const { masterEnabled, categories, quietHours } = preferences
  const isAllowed = access === 'on'
  return (
    <div className="settings-main">
      <SettingsSection
        id="notifications"
        title="NOTIFICATIONS"
        description="Premium reminders only. You stay in control."
        bannerTestId="settings-section-banner"
      >
        <ActionRow
          testId="settings-notif-enable"
          name="Enable notifications"
          desc={isAllowed && !masterEnabled ? 'Allowed by your phone' : NOTIFICATION_ACCESS_TEXTS[access]}
          {...(access === 'signed-out'
            ? { actionLabel: 'Sign In', to: currentProduct().routes.signIn }
            : { actionLabel: isAllowed ? 'Enabled' : 'Enable', onAction: enable })}
          busy={access === 'asking'}
          disabled={isAllowed || access === 'unavailable'}
        />
        {isAllowed && (
          <ToggleRow
            testId="settings-notif-master"
            name="Notifications on this device"
            desc={masterEnabled ? 'Switch them off here at any time' : 'Switched off: nothing is sent to this device'}
            checked={masterEnabled}
            onChange={setOn}
          />
        )}
        {CATEGORIES.map(({ id, ...row }) => (
          <ToggleRow key={id} {...row} checked={categories[id]} comingSoon />
        ))}
        <KeyValueRow
          testId="settings-notif-quiet-hours"
          label="Quiet hours (no notifications)"
          value={`${formatHour(quietHours.startHour)} – ${formatHour(quietHours.endHour)}`}
        />
      </SettingsSection>
    </div>
  )
}
