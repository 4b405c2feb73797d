/** Returns "@" and the first part of the e-mail address: "@mira" for mira.perera@example.com. */
export function accountHandle(email: string | null | undefined): string {
  const trimmedEmail = email?.trim()
  if (!trimmedEmail) return '@guest'
  const [mailbox = ''] = trimmedEmail.split('@')
  return `@${mailbox.split(/[._+-]/)[0] || 'user'}`
}
