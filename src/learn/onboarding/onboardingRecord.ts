import * as v from 'valibot'
import { readStoredUser } from '../../accounts/session/storedSession'
import { onSessionOver } from '../../shell/backend/sessionEvents'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { readText, writeText } from '../../shell/storage/storage'
import { allPlayerKeys, guestKey, playerKey } from '../../shell/storage/storageNamespaces'

export type OnboardingRecord = { completed: boolean; skipped: boolean; updatedAt: string | null }

const DEFAULT_ONBOARDING_RECORD: Readonly<OnboardingRecord> = Object.freeze({
  completed: false,
  skipped: false,
  updatedAt: null,
})

const KEY = 'velmora304.onboarding.v1'
const GRADUATED_KEY = 'velmora304.onboarding.graduated.v1'

/**
 * Earlier versions stored a single record for all players of the device. Each player who was on the device then gets a
 * copy, so that nobody has to repeat the onboarding.
 */
function copyRecordToAllPlayers(): void {
  const COPIED_KEY = 'velmora304.onboarding.copied.v1'
  if (readText(COPIED_KEY) !== null) return
  const text = readText(KEY)
  for (const key of allPlayerKeys(KEY)) if (text !== null && readText(key) === null) writeText(key, text)
  writeText(COPIED_KEY, '1')
}
copyRecordToAllPlayers()

// A player whose session has expired continues as a guest, and does not have to repeat the onboarding.
onSessionOver(() => {
  const text = readText(playerKey(KEY))
  if (text !== null && readText(guestKey(KEY)) === null) writeText(guestKey(KEY), text)
})

/**
 * Velmora 304 and Kestani 29 share this record. Players who have completed or skipped the onboarding in one of them do
 * not see it in the other.
 */
const record = createLocalRecord<OnboardingRecord>({
  key: KEY,
  schema: v.object({
    completed: v.fallback(v.boolean(), false),
    skipped: v.fallback(v.boolean(), false),
    updatedAt: v.fallback(v.nullable(v.string()), null),
  }),
  initial: () => ({ ...DEFAULT_ONBOARDING_RECORD }),
})

export const readOnboardingRecord = (): OnboardingRecord => record.read()
export const getOnboardingRecord = readOnboardingRecord
export const writeOnboardingRecord = (next: OnboardingRecord) => void record.write(next)
export const clearOnboardingRecord = () => void record.clear()

export function isOnboardingDone(): boolean {
  const { completed, skipped } = record.read()
  return completed || skipped
}

function saveStatus(completed: boolean): OnboardingRecord {
  const next = { completed, skipped: !completed, updatedAt: new Date().toISOString() }
  record.write(next)
  return next
}

export const markOnboardingCompleted = (): OnboardingRecord => saveStatus(true)

export function markOnboardingSkipped(): OnboardingRecord {
  return isOnboardingDone() ? record.read() : saveStatus(false)
}

/**
 * Whether the player has finished the guided hand, but not the onboarding. Such players have earned the starter bundle,
 * also if they read a policy, reload the page or open another tab before they claim it, or have skipped the onboarding
 * earlier.
 */
export const isOnboardingGraduate = () => readText(playerKey(GRADUATED_KEY)) === '1' && !record.read().completed
export const markOnboardingGraduate = () => void writeText(playerKey(GRADUATED_KEY), '1')

const ONBOARDING_GATED_PATHS: readonly string[] = ['/lobby', '/game']

/** The first sign-in to a new account can take this long, because the player may have to open an e-mail. */
const FIRST_SIGN_IN_MS = 3_600_000

/**
 * Whether an account has signed in on this device for the first time, and the backend has not reported yet whether its
 * player is new. This is unlikely if the account is older, or if a guest of this device, who was probably the same player,
 * has left the onboarding.
 */
function isWaitingForAccount(): boolean {
  const { created_at, last_sign_in_at } = readStoredUser() ?? {}
  const isOlder = Date.parse(last_sign_in_at ?? '') - Date.parse(created_at ?? '') > FIRST_SIGN_IN_MS
  return readText(playerKey(KEY)) === null && (isOlder || /:true/.test(readText(guestKey(KEY)) ?? ''))
}

/** Returns the path of the onboarding if a new player opens the lobby or the game, otherwise `null`. */
export function onboardingRedirect(pathname: string): '/onboarding' | null {
  const isNewPlayer = !isOnboardingDone() && !isOnboardingGraduate() && !isWaitingForAccount()
  return ONBOARDING_GATED_PATHS.includes(pathname) && isNewPlayer ? '/onboarding' : null
}

/** History state that marks a redirect from another page to the onboarding. */
export const SENT_TO_ONBOARDING_KEY = 'led-to-first-steps'
