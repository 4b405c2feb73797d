/*
 * Turns event names and loosely typed properties into checked product events. Each emitter binds
 * one name and passes its properties to `marketingEmit`, which removes unsuitable properties,
 * checks what remains and hands the event to `captureProductEvent`. That last step sends nothing
 * without consent or a started client, so callers need not check either.
 */
import { isNativeShell } from '../device/bridge'
import { APP_VERSION } from './appVersion'
import {
  assertMarketingEventAllowed,
  type MarketingEvent,
  type MarketingProps,
  sanitizeMarketingProps,
} from './marketingRules'
import { captureProductEvent } from './productAnalytics'

/** Platform name used in analytics events and telemetry. */
export const appPlatform = () => (isNativeShell() ? 'android' : 'web')

export function marketingEmit(name: string, props: MarketingProps = {}) {
  let clean: MarketingProps = {}
  try {
    clean = sanitizeMarketingProps(props)
  } catch {
    // The properties cannot be read, so the event is sent without them.
  }
  // Unsuitable properties are removed one by one, but a failure here drops the whole event. `{
  // email: 'a' }` is sent as `{}`, while `{ surface: 'my email: a' }` is not sent.
  try {
    assertMarketingEventAllowed(name, clean)
  } catch (error) {
    console.warn(`[marketingEmit] ${name} dropped:`, error instanceof Error ? error.message : error)
    return
  }
  captureProductEvent(name, clean)
}

const emitter = (name: MarketingEvent) => (props: MarketingProps) => marketingEmit(name, props)

export const emitAppOpen = emitter('app_open')
export const emitSigninComplete = emitter('signin_complete')
export const emitMatchComplete = emitter('match_complete')
export const emitAdGrant = emitter('ad_grant')
export const emitFriendInvite = emitter('friend_invite')
export const emitPrivateTableCreate = emitter('private_table_create')
export const emitPrivateTableJoin = emitter('private_table_join')

export function trackFriendInvite(channel: string) {
  emitFriendInvite({ channel, platform: appPlatform(), app_version: APP_VERSION })
}
