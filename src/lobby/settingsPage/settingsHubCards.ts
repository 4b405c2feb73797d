import { PRODUCTS } from '../../shell/product/product'

type CardCopy = { readonly title: string; readonly description: string; readonly icon: string }

export type SettingsPageId =
  'account' | 'gameplay' | 'sound' | 'display' | 'notifications' | 'privacy' | 'actions' | 'invite'

/** What a settings card opens: a settings page or another route. Cards for planned features open nothing. */
type CardTarget = { readonly page?: SettingsPageId; readonly route?: string; readonly comingSoon?: boolean }

export type SettingsHubCard = CardCopy & CardTarget & { readonly id: string; readonly testId: string }

const { name, tagline, routes } = PRODUCTS.velmora304

const card = (id: string, icon: string, title: string, description: string, target: CardTarget): SettingsHubCard => ({
  id,
  icon,
  title,
  description,
  testId: `settings-hub-card-${id}`,
  ...target,
})

export const SETTINGS_HUB_CARDS: readonly SettingsHubCard[] = Object.freeze([
  card('account', '👤', 'Account', 'Display name, sign-in, saved progress.', { page: 'account' }),
  card('gameplay', '🎴', 'Gameplay', 'Legal-card highlights, hints, table behavior.', { page: 'gameplay' }),
  card('sound', '🔊', 'Sound & Haptics', 'Effects, volume, vibration.', { page: 'sound' }),
  card('controls', '🎯', 'Controls', 'Display theme, card-back, language.', { page: 'display' }),
  card('notifications', '🔔', 'Notifications', 'Invites, tournament reminders, daily bonus.', {
    page: 'notifications',
  }),
  card('support', '💬', 'Support', 'FAQ, report a problem, build info.', { route: routes.support }),
  card('privacy', '🛡', 'Privacy & Data', 'Account privacy and saved data.', { page: 'privacy' }),
  card('actions', '⚙', 'Account Actions', 'Sign out, export data, delete account.', { page: 'actions' }),
  card('about', '✦', 'About', 'Version, rules certification, publisher.', { route: routes.about }),
  card('invite', '📨', 'Invite Friends', `Share ${name} via WhatsApp, Telegram, Facebook.`, { page: 'invite' }),
  card('rate', '⭐', `Rate ${name}`, 'Tell us what you think. Coming after Play Store launch.', { comingSoon: true }),
  card('updates', '📬', 'Get Updates', 'Newsletter for new modes + tournaments. Coming soon.', { comingSoon: true }),
  card('replay-tutorial', '🎬', 'Replay Tutorial', `Run the “${tagline}” welcome again any time.`, {
    route: `${routes.onboarding}?replay=1`,
  }),
])
