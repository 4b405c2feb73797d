import type { AuthUser } from '../../accounts/session/authUser'

/** The name that the player has chosen, else one made of the whole mailbox name: "card_fan-29" is "Card fan 29". */
export function kestaniDisplayName(user: AuthUser | null | undefined): string {
  const { name, full_name, display_name, preferred_username } = user?.user_metadata ?? {}
  const own = [name, full_name, display_name, preferred_username]
    .map((text) => (typeof text === 'string' ? text.trim() : ''))
    .find(Boolean)
  if (own) return own
  const [mailbox = ''] = (user?.email ?? '').split('@')
  const words = mailbox.replace(/[._-]+/g, ' ').trim()
  return words ? words.charAt(0).toUpperCase() + words.slice(1) : 'Player'
}
