import { appLinks } from '../../shell/device/appLinks'
import { onPhoneBridge } from '../../shell/device/bridge'
import { LINK_HOSTS } from '../../shell/product/hosts'

/** The part of the phone bridge that tells by which address the app was opened. */
export type AppLinkPlugin = {
  addListener(
    event: 'appUrlOpen',
    listener: (opened: { url?: string }) => void,
  ): Promise<{ remove(): Promise<void> }> | { remove(): Promise<void> | void }
  getLaunchUrl?(): Promise<{ url?: string } | undefined | null>
}

/** The application's path behind an invite link, or nothing for any other address. */
export function parseInviteDeepLink(text: string): string | null {
  let url: URL
  try {
    url = new URL(text)
  } catch {
    return null
  }
  if (url.protocol !== 'https:' || !LINK_HOSTS.includes(url.hostname.toLowerCase())) return null
  const code = /^\/r\/([^/]+)\/?$/.exec(url.pathname)?.[1]
  if (!code || /^(%20|%0[9-d])*$/i.test(code)) return null
  return `/r/${encodeURIComponent(code)}${url.search}${url.hash}`
}

type Options = {
  navigate: (path: string) => void
  appPlugin?: AppLinkPlugin
  diag?: (event: string, details: Record<string, unknown>) => void
}

/** The link that starts the app is told twice, as its launch address and as an event. Opened later, it is meant anew. */
const REPEATED_WITHIN_MS = 2000

/** Leads invite links that the phone hands to the app to their table. Answers a remover. */
export async function installInviteDeepLinks({ navigate, appPlugin, diag }: Options): Promise<() => Promise<void>> {
  const nothing = async () => {}
  if (!appPlugin && !onPhoneBridge()) return nothing
  const plugin: AppLinkPlugin = appPlugin ?? appLinks

  const handledAt = new Map<string, number>()
  const handle = (url: string, source: 'warm' | 'cold') => {
    const now = performance.now()
    if (now - (handledAt.get(url) ?? Number.NEGATIVE_INFINITY) < REPEATED_WITHIN_MS)
      return diag?.('duplicate_dropped', { source })
    handledAt.set(url, now)
    const path = parseInviteDeepLink(url)
    if (path === null) return diag?.('not_an_invite', { source })
    try {
      navigate(path)
      diag?.('consumed', { source, path })
    } catch (error) {
      diag?.('navigation_failed', { source, message: error instanceof Error ? error.message : 'unknown' })
    }
  }

  const listener = await plugin.addListener('appUrlOpen', ({ url }) => {
    if (url) handle(url, 'warm')
  })
  try {
    const launched = await plugin.getLaunchUrl?.()
    if (launched?.url) handle(launched.url, 'cold')
  } catch {
    // a bridge that cannot tell the launch address still tells the later ones
  }
  return async () => {
    try {
      await listener.remove()
    } catch {
      // the page is going away
    }
  }
}
