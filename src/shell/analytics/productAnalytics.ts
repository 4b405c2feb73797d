import { hasConsent } from '../consent/consent'
import { withoutQueries } from '../telemetry/scrubText'

type Capture = (event: string, props: Record<string, unknown>) => void

const EU_HOST = 'https://eu.i.posthog.com'
const PERSONAL_PROPERTIES = ['$ip', 'email', 'phone', 'display_name']

let attempted = false
let capture: Capture | undefined
let announceStart = () => {}

/** Resolves when the client has started. Earlier events are lost. Stays pending if the client is never loaded. */
export const analyticsStarted = new Promise<void>((resolve) => {
  announceStart = resolve
})

/**
 * Loads the analytics client once, if the build has a key and the player has accepted analytics. Returns whether events
 * are captured. Can be called again after the player gives consent.
 */
export async function initProductAnalytics(key?: string, host?: string): Promise<boolean> {
  if (attempted) return capture !== undefined
  if (!key || !hasConsent('analytics')) return false
  attempted = true
  try {
    const { default: client } = await import('posthog-js')
    client.init(key, {
      api_host: host || EU_HOST,
      capture_pageview: false,
      capture_pageleave: false,
      autocapture: false,
      disable_session_recording: true,
      disable_surveys: true,
      advanced_disable_flags: true,
      // Without this setting, the client would download and run more scripts from its host.
      disable_external_dependency_loading: true,
      respect_dnt: true,
      before_send: (event) => {
        if (!event) return null
        for (const name of PERSONAL_PROPERTIES) delete event.properties[name]
        return withoutQueries(event)
      },
    })
    capture = (event, props) => client.capture(event, props)
    announceStart()
    return true
  } catch (error) {
    console.warn('[observability] product analytics failed to start', error)
    return false
  }
}

/** Sends an event if the player has consented and the client is loaded; otherwise does nothing. */
export function captureProductEvent(event: string, props: Record<string, unknown>) {
  try {
    if (hasConsent('analytics')) capture?.(event, props)
  } catch {
    // A failure in analytics must not affect the player.
  }
}
