import { hasConsent } from '../consent/consent'
import { withoutQueries } from '../telemetry/scrubText'

type Capture = (event: string, props: Record<string, unknown>) => void

const EU_HOST = 'https://eu.i.posthog.com'
const PERSONAL = ['$ip', 'email', 'phone', 'display_name']

let attempted = false
let capture: Capture | undefined

/**
 * Loads the analytics client, once, when the build has a key and the player has accepted analytics.
 * Answers whether events are captured; before the player's answer it may be asked again.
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
      // The client would otherwise fetch and run further scripts from its host.
      disable_external_dependency_loading: true,
      respect_dnt: true,
      before_send: (event) => {
        if (!event) return null
        for (const name of PERSONAL) delete event.properties[name]
        return withoutQueries(event)
      },
    })
    capture = (event, props) => client.capture(event, props)
    return true
  } catch (error) {
    console.warn('[observability] product analytics failed to start', error)
    return false
  }
}

/** Hands an event on while the player's consent holds; without a client it goes nowhere. */
export function captureProductEvent(event: string, props: Record<string, unknown>) {
  try {
    if (hasConsent('analytics')) capture?.(event, props)
  } catch {
    // figures for us are never worth an error for the player
  }
}
