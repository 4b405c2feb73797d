import { firstRowOf, isRecord } from '../../shell/backend'
import type { ProcedureClient } from '../../shell/procedure'

/** The signed-in player's first steps as the backend knows them. */
export type OnboardingSnapshot = {
  userId: unknown
  currentStepId: string
  stepIndex: number
  totalSteps: number
  totalElapsedMs: number
  completedAt: string | null
  skippedAt: string | null
  rewardGranted: boolean
  hasSeen: boolean
  updatedAt: string
}

export type OnboardingStatusResult =
  | { status: 'ready'; snapshot: OnboardingSnapshot; errorMessage: null }
  | { status: 'error'; snapshot: null; errorMessage: string }

export const getOnboardingStatus = ({ client }: { client: ProcedureClient }) =>
  ask(client, 'get_onboarding_status_v1', {}, 'Tutorial status response was empty')

export const completeOnboarding = ({ client, skipped = false }: { client: ProcedureClient; skipped?: boolean }) =>
  ask(client, 'complete_onboarding_v1', { p_skipped: skipped }, 'Tutorial completion response was empty')

async function ask(
  client: ProcedureClient,
  name: string,
  args: Record<string, unknown>,
  emptyText: string,
): Promise<OnboardingStatusResult> {
  try {
    const { data, error } = await client.rpc(name, args)
    if (error) return failed(onboardingErrorText(error))
    const row = firstRowOf(data)
    return row ? { status: 'ready', snapshot: snapshotOf(row), errorMessage: null } : failed(emptyText)
  } catch (thrown) {
    return failed(onboardingErrorText(thrown))
  }
}

const failed = (errorMessage: string): OnboardingStatusResult => ({ status: 'error', snapshot: null, errorMessage })

export function onboardingErrorText(failure: unknown): string {
  const error = failure instanceof Error ? { message: failure.message } : failure
  if (!isRecord(error)) return "Couldn't sync tutorial state"
  if (error.code === '42501') return 'Sign-in expired — please sign in again'
  if (typeof error.message !== 'string') return "Couldn't sync tutorial state"
  return error.message.length > 120 ? `${error.message.slice(0, 120)}…` : error.message
}

function snapshotOf(row: Record<string, unknown>): OnboardingSnapshot {
  const text = (value: unknown) => (typeof value === 'string' ? value : null)
  const number = (value: unknown, otherwise: number) =>
    typeof value === 'number' && Number.isFinite(value) ? value : otherwise
  return {
    userId: row.user_id,
    currentStepId: text(row.current_step_id) ?? 'welcome',
    stepIndex: number(row.step_index, 0),
    totalSteps: number(row.total_steps, 9),
    totalElapsedMs: number(row.total_elapsed_ms, 0),
    completedAt: text(row.completed_at),
    skippedAt: text(row.skipped_at),
    rewardGranted: Boolean(row.reward_granted),
    hasSeen: Boolean(row.has_seen),
    updatedAt: text(row.updated_at) ?? new Date().toISOString(),
  }
}
