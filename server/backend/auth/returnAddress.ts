import type { Answer, Request } from '../http/exchange'

const PAGES = ['/lobby', '/signin', '/kestani29/lobby', '/kestani29/signin', '/auth/native-callback']

/** Where a sign-in or a link of an e-mail leads: only to pages of this application that expect it. */
export function returnAddress({ query, origin }: Request): URL {
  const fallback = new URL('/lobby', origin)
  const wanted = query.get('redirect_to')
  if (!wanted || !URL.canParse(wanted)) return fallback
  const target = new URL(wanted)
  const isWeb = target.protocol === 'http:' || target.protocol === 'https:'
  // The phone app's players read their mails at one of the public sites.
  const publicHosts = [process.env.VITE_MAIN_HOST, process.env.VITE_KESTANI_HOST].map((set) =>
    set?.trim().toLowerCase(),
  )
  const isOurs = [fallback.host, ...publicHosts].includes(target.host) && PAGES.includes(target.pathname)
  return isWeb && !target.username && isOurs ? target : fallback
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
