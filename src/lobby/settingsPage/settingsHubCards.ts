import { PRODUCTS } from '../../shell/product/product'

type CardWords = { readonly title: string; readonly description: string; readonly icon: string }

/** A card of the hub opens a page of the settings, leads to another route, or is still to come. */
export type SettingsHubCard = CardWords & {
  readonly id: string
  readonly testId: string
  /** The place among the detail pages. */
  readonly pageIndex: number
  readonly route?: string
  readonly comingSoon?: boolean
}

const { name, tagline, routes } = PRODUCTS.velmora304

const card = (id: string, icon: string, title: string, description: string, leads: number | string | null) => ({
  id,
  icon,
  title,
  description,
  testId: `settings-hub-card-${id}`,
  pageIndex: typeof leads === 'number' ? leads : 0,
  ...(typeof leads === 'string' && { route: leads }),
  ...(leads === null && { comingSoon: true }),
})

export const SETTINGS_HUB_CARDS: readonly SettingsHubCard[] = Object.freeze([
  card('account', '👤', 'Account', 'Display name, sign-in, saved progress.', 0),
  card('gameplay', '🎴', 'Gameplay', 'Legal-card highlights, hints, table behavior.', 1),
  card('sound', '🔊', 'Sound & Haptics', 'Effects, volume, vibration.', 2),
  card('controls', '🎯', 'Controls', 'Display theme, card-back, language.', 3),
  card('notifications', '🔔', 'Notifications', 'Invites, match reminders, daily challenge, email.', 4),
  card('support', '💬', 'Support', 'FAQ, report a problem, build info.', routes.support),
  card('privacy', '🛡️', 'Privacy & Data', 'Account privacy and saved data.', 5),
  card('actions', '⚙', 'Account Actions', 'Sign out, export data, delete account.', 6),
  card('about', '✦', 'About', 'Version, rules certification, publisher.', routes.about),
  card('invite', '📨', 'Invite Friends', `Share ${name} via WhatsApp, Telegram, Facebook.`, 7),
  card('rate', '⭐', `Rate ${name}`, 'Tell us what you think. Coming after Play Store launch.', null),
  card('updates', '📬', 'Get Updates', 'Newsletter for new modes + tournaments. Coming soon.', null),
  card(
    'replay-tutorial',
    '🎬',
    'Replay Tutorial',
    `Run the “${tagline}” welcome again any time.`,
    `${routes.onboarding}?replay=1`,
  ),
])
