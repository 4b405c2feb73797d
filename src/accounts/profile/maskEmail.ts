/** Returns an e-mail address that only its owner recognises: "s•••@example.com". */
export function maskEmail(email: string | null | undefined): string {
  const trimmedEmail = email?.trim() ?? ''
  if (!trimmedEmail) return ''
  const atIndex = trimmedEmail.indexOf('@')
  if (atIndex < 1) return '•••'
  return `${[...trimmedEmail][0]}•••${trimmedEmail.slice(atIndex)}`
}
