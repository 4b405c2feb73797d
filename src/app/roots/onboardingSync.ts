/*
 * Brings the device's and the account's records of a finished onboarding into line. The account is
 * read first and the device only after that answer, then the finished state is copied to whichever
 * side lacks it, so a finished onboarding is not turned back into an unfinished one here. Storage,
 * navigation and the backend client are passed in, and no state is kept between calls.
 */
import {
  completeOnboarding,
  getOnboardingStatus,
  type OnboardingSnapshot,
} from '../../learn/onboarding/onboardingServer'
import type { ProcedureClient } from '../../shell/backend/procedure'

/**
 * `skipped_no_auth` also covers a player who changed while the request was under way.
 */
export type OnboardingSyncAction =
  | 'skipped_no_auth'
  | 'skipped_no_client'
  | 'rpc_error'
  | 'pull_and_redirect'
  | 'pull_from_server'
  | 'push_to_server'
  | 'noop'

/**
 * The snapshot is the one read before any write, so after `push_to_server` it still has `hasSeen`
 * false.
 */
export type OnboardingSyncResult = { action: OnboardingSyncAction; serverSnapshot: OnboardingSnapshot | null }

export type OnboardingSyncParts = {
  getUserId: () => string | null
  getClient: () => ProcedureClient | null
  readLocal: () => { completed: boolean; skipped: boolean }
  writeLocalComplete: () => void
  writeLocalSkipped: () => void
  navigate: (path: string) => void
  currentPath: string
}

/**
 * Synchronises the onboarding state between device and account. If the onboarding is finished on only one of them, the
 * other one is updated.
 */
export async function syncOnboardingWithServer(dependencies: OnboardingSyncParts): Promise<OnboardingSyncResult> {
  const userId = dependencies.getUserId()
  if (!userId) return { action: 'skipped_no_auth', serverSnapshot: null }
  const client = dependencies.getClient()
  if (!client) return { action: 'skipped_no_client', serverSnapshot: null }
  const { snapshot } = await getOnboardingStatus({ client })
  if (!snapshot) return { action: 'rpc_error', serverSnapshot: null }
  // The device's record now belongs to the next player.
  if (dependencies.getUserId() !== userId) return { action: 'skipped_no_auth', serverSnapshot: null }

  const localRecord = dependencies.readLocal()
  const isDoneOnDevice = localRecord.completed || localRecord.skipped
  if (snapshot.hasSeen && !isDoneOnDevice) {
    // Completing outranks skipping: with both times set, or neither, the device records a
    // completion.
    if (snapshot.skippedAt && !snapshot.completedAt) dependencies.writeLocalSkipped()
    else dependencies.writeLocalComplete()
    if (dependencies.currentPath !== '/onboarding') return { action: 'pull_from_server', serverSnapshot: snapshot }
    dependencies.navigate('/lobby')
    return { action: 'pull_and_redirect', serverSnapshot: snapshot }
  }
  if (!snapshot.hasSeen && isDoneOnDevice) {
    // The same ranking applies here: a device with both flags set sends `skipped: false`.
    await completeOnboarding({ client, skipped: localRecord.skipped && !localRecord.completed })
    return { action: 'push_to_server', serverSnapshot: snapshot }
  }
  return { action: 'noop', serverSnapshot: snapshot }
}
