import { appLinks } from '../../shell/device/appLinks'
import { isPhoneApp } from '../../shell/device/bridge'
import { LINK_HOSTS } from '../../shell/product/hosts'

/** The part of the phone app's API that reports the URL by which the app was opened. */
export type AppLinkPlugin = {
  addListener(
    event: 'appUrlOpen',
    listener: (link: { url?: string }) => void,
  ): Promise<{ remove(): Promise<void> }> | { remove(): Promise<void> | void }
  getLaunchUrl?(): Promise<{ url?: string } | undefined | null>
}

/**
 * Returns the application's path for an invite link, or `null` for any other URL. Invite links have two forms: the short
 * `/r/ABC123`, and `/private-table?join=ABC123`.
 */
export function parseInviteDeepLink(text: string): string | null {
  let url: URL
  try {
    url = new URL(text)
  } catch {
    return null
  }
  if (url.protocol !== 'https:' || !LINK_HOSTS.includes(url.hostname.toLowerCase())) return null
  if (/^\/private-table\/?$/.test(url.pathname)) {
    const code = url.searchParams.get('join')?.trim()
    return code ? `/r/${encodeURIComponent(code)}` : null
  }
  const code = /^\/r\/([^/]+)\/?$/.exec(url.pathname)?.[1]
  if (!code || /^(%20|%0[9-d])*$/i.test(code)) return null
  return `/r/${encodeURIComponent(code)}${url.search}${url.hash}`
}

type Options = {
  navigate: (path: string) => void
  appPlugin?: AppLinkPlugin
  diag?: (event: string, details: Record<string, unknown>) => void
}

/**
 * The phone reports the link that starts the app twice: as launch URL and as an event. A second report within this time
 * is ignored.
 */
const DUPLICATE_LINK_MS = 2000

/** Opens the tables of invite links that the phone passes to the app. Returns a function that removes the listener. */
export async function installInviteDeepLinks({ navigate, appPlugin, diag }: Options): Promise<() => Promise<void>> {
  const noCleanUp = async () => {}
  if (!appPlugin && !isPhoneApp()) return noCleanUp
  const plugin: AppLinkPlugin = appPlugin ?? appLinks

  const handledAt = new Map<string, number>()
  const handle = (url: string, source: 'warm' | 'cold') => {
    const now = performance.now()
    if (now - (handledAt.get(url) ?? Number.NEGATIVE_INFINITY) < DUPLICATE_LINK_MS)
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
    const launchLink = await plugin.getLaunchUrl?.()
    if (launchLink?.url) handle(launchLink.url, 'cold')
  } catch {
    // The launch URL is not available. Links that are opened later are still reported as events.
  }
  return async () => {
    try {
      await listener.remove()
    } catch {
      // Removing the listener can fail while the page is being closed.
    }
  }
}
