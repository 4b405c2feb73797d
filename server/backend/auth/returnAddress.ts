import type { Answer, Request } from '../http/exchange'

const PAGES = ['/lobby', '/signin', '/kestani29/lobby', '/kestani29/signin']
const BRIDGE = '/auth/native-callback'

/** Where a sign-in or a link of an e-mail leads: only to pages of this application that expect it. */
export function returnAddress({ query, origin }: Request): URL {
  const fallback = new URL('/lobby', origin)
  const wanted = query.get('redirect_to')
  if (!wanted || !URL.canParse(wanted)) return fallback
  const target = new URL(wanted)
  const isWeb = target.protocol === 'http:' || target.protocol === 'https:'
  const isHere = target.host === fallback.host && [...PAGES, BRIDGE].includes(target.pathname)
  const publicHost = process.env.VITE_MAIN_HOST?.trim().toLowerCase()
  const isPublicBridge = publicHost && target.host === publicHost && target.pathname === BRIDGE
  return isWeb && !target.username && (isHere || isPublicBridge) ? target : fallback
}

/** What a page reads in its address when it did not work. */
export const refusedBy = (code: string, description: string) => ({
  error: code === 'access_denied' ? code : 'server_error',
  error_code: code,
  error_description: description,
})

export function goBack(address: URL, answer: Record<string, string>): Answer {
  const target = new URL(address)
  for (const [name, value] of Object.entries(answer)) target.searchParams.set(name, value)
  return { status: 303, headers: { location: target.href } }
}
