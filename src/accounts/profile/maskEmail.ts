/** Returns an e-mail address that only its owner recognises: "s•••@example.com". */
export function maskEmail(email: string | null | undefined): string {
  const address = email?.trim() ?? ''
  if (!address) return ''
  const at = address.indexOf('@')
  if (at < 1) return '•••'
  return `${[...address][0]}•••${address.slice(at)}`
}
