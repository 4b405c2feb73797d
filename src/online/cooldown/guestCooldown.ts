import * as v from 'valibot'
import { type DeviceIdStorage, getGuestDeviceId, isValidGuestDeviceId } from '../../accounts/guest/guestDeviceId'
import { ACCOUNT_STARTER } from '../../economy/catalogues/prices'
import { callProcedure, type ProcedureClient } from '../../shell/backend/procedure'
import { formatCount } from '../../shell/texts/numberTexts'
import { thrownMessage } from '../../shell/texts/thrownMessage'

const optionalText = v.fallback(v.nullish(v.string()), null)
const rowSchema = v.object({
  blocked: v.boolean(),
  cooldown_label: optionalText,
  /** ISO time at which the block ends. */
  unlock_at: optionalText,
})
export type GuestCooldownRow = v.InferOutput<typeof rowSchema>

export type GuestCooldownResult =
  | { status: 'ready'; row: GuestCooldownRow; deviceId: string }
  /** The cooldown could not be loaded, so the player is allowed to play. */
  | { status: 'error'; errorMessage: string; deviceId: string | null }

export type CooldownTier = 'cooldown_5m' | 'cooldown_1h' | 'cooldown_24h'

export const GUEST_COOLDOWN_COPY = Object.freeze({
  title: 'Take a quick break',
  body: Object.freeze({
    cooldown_5m:
      'Leaving a private match takes the table out of play for the others. Try again in a few minutes — or sign in once to protect your seat permanently.',
    cooldown_1h:
      'A second drop-out triggered a one-hour cooldown on this device. Sign in to clear the timer instantly and play with full fair-play protection.',
    cooldown_24h:
      'Frequent drop-outs triggered a 24-hour cooldown on this device. Sign in to claim your welcome bonus and reset your fair-play record.',
  } satisfies Record<CooldownTier, string>),
  upgradeCtaLabel: 'Sign in & unlock now',
  upgradeCtaSubtitle: `Get ${formatCount(ACCOUNT_STARTER.coins)} Velmora Coins + ${ACCOUNT_STARTER.gems} Gems + ${ACCOUNT_STARTER.xp} XP as your welcome bonus.`,
})

const MAX_MESSAGE_LENGTH = 240

/** Checks whether this device is blocked from private tables because a guest left too many matches. Never throws. */
export async function checkGuestDeviceCooldown({
  client,
  storage,
}: {
  client?: ProcedureClient
  storage?: DeviceIdStorage
} = {}): Promise<GuestCooldownResult> {
  const fail = (errorMessage: string, deviceId: string | null) => ({ status: 'error', errorMessage, deviceId }) as const
  let deviceId: string | null = null
  try {
    deviceId = getGuestDeviceId(storage)
    if (!isValidGuestDeviceId(deviceId)) return fail('guest device id failed local validation', null)
    const result = await callProcedure('check_guest_device_cooldown_v1', { p_device_id: deviceId }, rowSchema, {
      client,
    })
    if (result.ok) return { status: 'ready', row: result.value, deviceId }
    if (result.reason === 'unreadable') return fail('RPC returned malformed cooldown row', deviceId)
    return fail(result.error.message.slice(0, MAX_MESSAGE_LENGTH) || 'RPC error', deviceId)
  } catch (thrown) {
    return fail(thrownMessage(thrown, String(thrown)).slice(0, MAX_MESSAGE_LENGTH), deviceId)
  }
}

/** Only guests are blocked: members pay for leaving with coins of their account. */
export function isGuestCooldownBlocked({
  isAuthenticated,
  result,
}: {
  isAuthenticated: boolean
  result: GuestCooldownResult | null
}): boolean {
  return !isAuthenticated && result?.status === 'ready' && result.row.blocked
}

export function cooldownTier(label: string | null | undefined): CooldownTier {
  const tier = label?.replace(/^expired_/, '')
  return tier === 'cooldown_1h' || tier === 'cooldown_24h' ? tier : 'cooldown_5m'
}

/**
 * Returns the remaining time as text. Rounds to minutes first, then to hours and days, so that the text is never "in 60
 * min" or "in 24 hours".
 */
export function formatCooldownRemaining(unlockAtMs: number, nowMs = Date.now()): string {
  const minutesLeft = Math.max(0, unlockAtMs - nowMs) / 60_000
  if (minutesLeft < 1) return 'in under a minute'
  const minutes = Math.round(minutesLeft)
  if (minutes < 60) return `in ${minutes} min`
  const hours = Math.round(minutes / 60)
  if (hours < 24) return `in ${hours} ${hours === 1 ? 'hour' : 'hours'}`
  const days = Math.round(hours / 24)
  return `in ${days} ${days === 1 ? 'day' : 'days'}`
}
