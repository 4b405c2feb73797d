import * as v from 'valibot'
import { callProcedure, type ProcedureClient, type ProcedureError } from '../../shell/backend/procedure'
import { ONBOARDING_STEPS, type OnboardingStepId } from './onboardingTracker'

const nullableText = v.fallback(v.nullable(v.string()), null)
const number = (defaultValue: number) => v.fallback(v.pipe(v.number(), v.finite()), defaultValue)
const booleanField = v.fallback(v.boolean(), false)

const snapshotSchema = v.pipe(
  v.object({
    user_id: nullableText,
    current_step_id: v.fallback(v.string(), 'welcome'),
    step_index: number(0),
    total_steps: number(9),
    total_elapsed_ms: number(0),
    completed_at: nullableText,
    skipped_at: nullableText,
    reward_granted: booleanField,
    has_seen: booleanField,
    updated_at: v.fallback(v.string(), () => new Date().toISOString()),
  }),
  v.transform((row) => ({
    userId: row.user_id,
    currentStepId: row.current_step_id,
    stepIndex: row.step_index,
    totalSteps: row.total_steps,
    totalElapsedMs: row.total_elapsed_ms,
    completedAt: row.completed_at,
    skippedAt: row.skipped_at,
    rewardGranted: row.reward_granted,
    hasSeen: row.has_seen,
    updatedAt: row.updated_at,
  })),
)

/** The backend's onboarding state of the signed-in player. */
export type OnboardingSnapshot = v.InferOutput<typeof snapshotSchema>

export type OnboardingStatusResult =
  | { status: 'ready'; snapshot: OnboardingSnapshot; errorMessage: null }
  | { status: 'error'; snapshot: null; errorMessage: string }

export const getOnboardingStatus = ({ client }: { client: ProcedureClient }) =>
  callOnboardingProcedure(client, 'get_onboarding_status_v1', {}, 'Tutorial status response was empty')

export const completeOnboarding = ({ client, skipped = false }: { client: ProcedureClient; skipped?: boolean }) =>
  callOnboardingProcedure(
    client,
    'complete_onboarding_v1',
    { p_skipped: skipped },
    'Tutorial completion response was empty',
  )

type StepUpdate = { client: ProcedureClient; stepId: OnboardingStepId; elapsedMsDelta?: number }

export const updateOnboardingStep = ({ client, stepId, elapsedMsDelta = 0 }: StepUpdate) =>
  callOnboardingProcedure(
    client,
    'update_onboarding_step_v1',
    {
      p_step_id: stepId,
      p_step_index: ONBOARDING_STEPS.indexOf(stepId),
      p_elapsed_ms_delta: Math.max(0, Math.trunc(elapsedMsDelta)),
    },
    'Tutorial step response was empty',
  )

export const resetOnboardingState = ({ client }: { client: ProcedureClient }) =>
  callOnboardingProcedure(client, 'reset_onboarding_state_v1', {}, 'Tutorial reset response was empty')

async function callOnboardingProcedure(
  client: ProcedureClient,
  name: string,
  args: Record<string, unknown>,
  emptyText: string,
): Promise<OnboardingStatusResult> {
  const result = await callProcedure(name, args, snapshotSchema, { client })
  if (result.ok) return { status: 'ready', snapshot: result.value, errorMessage: null }
  return failedResult(result.reason === 'unreadable' ? emptyText : onboardingErrorText(result.error))
}

const failedResult = (errorMessage: string): OnboardingStatusResult => ({
  status: 'error',
  snapshot: null,
  errorMessage,
})

export function onboardingErrorText({ code, message }: ProcedureError): string {
  if (code === '42501') return 'Sign-in expired — please sign in again'
  if (!message) return "Couldn't sync tutorial state"
  return message.length > 120 ? `${message.slice(0, 120)}…` : message
}
