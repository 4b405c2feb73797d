import * as v from 'valibot'
import { hashAccountId } from '../../accounts/session/hashAccountId'
import { callProcedure, type ProcedureClient } from '../../shell/backend/procedure'
import { readText, removeText, writeText } from '../../shell/storage/storage'

export type PushRegistration = { platform: 'apns-ios' | 'fcm-android' | 'fcm-web'; token: string; deviceLabel?: string }

export type RegisteredToken = { ok: true; id: number; created: boolean } | { ok: false; reason: string }

const TOKEN_KEY = 'velmora304.push.lastRegisteredToken.v1'
const OWNER_KEY = 'velmora304.push.lastRegisteredFor.v1'

const rowSchema = v.object({ id: v.number(), created: v.boolean() })

/** Returns the token that is registered with the backend, or `null` if there is none. */
export const readLastPushToken = () => readText(TOKEN_KEY)

function storeToken(token: string, userId: string) {
  writeText(TOKEN_KEY, token)
  writeText(OWNER_KEY, hashAccountId(userId))
}

/** Resolves when the latest push token is registered, or the attempt has failed. */
let lastRegistration: Promise<unknown> = Promise.resolve()

/** Registers the push token with the backend, unless it is registered already. */
export function registerNotificationToken(...args: Parameters<typeof register>): Promise<RegisteredToken> {
  const registration = register(...args)
  lastRegistration = registration
  return registration
}

async function register(
  { platform, token, deviceLabel = null }: Omit<PushRegistration, 'deviceLabel'> & { deviceLabel?: string | null },
  userId: string,
  client?: ProcedureClient,
): Promise<RegisteredToken> {
  const registeredToken: RegisteredToken = { ok: true, id: -1, created: false }
  if (token === readLastPushToken() && readText(OWNER_KEY) === hashAccountId(userId)) return registeredToken
  const args = { p_platform: platform, p_token: token, p_device_label: deviceLabel }
  const result = await callProcedure('register_notification_token_v1', args, rowSchema, { client })
  if (!result.ok && result.reason !== 'unreadable') return { ok: false, reason: result.error.message }
  storeToken(token, userId)
  return result.ok ? { ok: true, ...result.value } : registeredToken
}

/** Removes this device's push token from the backend. An unconfirmed removal is retried at the next start. */
export async function revokeNotificationToken(client?: ProcedureClient): Promise<void> {
  // If the player signs out while a token is being registered, that token has to be removed, too.
  await lastRegistration
  const token = readLastPushToken()
  if (!token) return
  // If the response is lost, the backend may have removed the token, so the next sign-in has to register it again.
  removeText(OWNER_KEY)
  const result = await callProcedure('revoke_notification_token_v1', { p_token: token }, v.unknown(), {
    client,
    resultShape: 'whole',
  })
  // The next player may have registered the same device in the meantime.
  if (result.ok && readText(OWNER_KEY) === null) removeText(TOKEN_KEY)
}
