/** Returns "@" and the first part of the e-mail address: "@mira" for mira.perera@example.com. */
export function accountHandle(email: string | null | undefined): string {
  const address = email?.trim()
  if (!address) return '@guest'
  const [mailbox = ''] = address.split('@')
  return `@${mailbox.split(/[._+-]/)[0] || 'user'}`
}
