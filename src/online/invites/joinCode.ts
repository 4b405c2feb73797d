export type JoinCodeCheck = { ok: true; normalised: string } | { ok: false; reason: string }

/** Judges the code of a private table as a player types or pastes it. */
export function validateJoinCode(text: string | null | undefined): JoinCodeCheck {
  const code = (text ?? '').trim().toUpperCase()
  const refuse = (reason: string): JoinCodeCheck => ({ ok: false, reason })
  if (code === '') return refuse('Enter the 6-character code your friend shared.')
  if (code.length < 6) return refuse('Codes are exactly 6 characters — please type the full code.')
  if (code.length > 6) return refuse('Codes are exactly 6 characters — please remove extra characters.')
  if (!/^[A-Z0-9]{6}$/.test(code)) return refuse('Codes use letters A–Z and digits 0–9 only.')
  return { ok: true, normalised: code }
}
