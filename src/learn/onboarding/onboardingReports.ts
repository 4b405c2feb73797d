import { authStore } from '../../accounts/session/authStore'
import { backendOrUndefined } from '../../shell/backend/backend'
import type { ProcedureClient } from '../../shell/backend/procedure'
import { completeOnboarding, resetOnboardingState, updateOnboardingStep } from './onboardingServer'
import type { OnboardingStepId } from './onboardingTracker'

/**
 * Returns the backend client, or `undefined` for signed-out visitors, because the backend stores no onboarding state
 * for them.
 */
export function signedInBackend(): ProcedureClient | undefined {
  const { status } = authStore.getSnapshot()
  return status === 'anonymous' || status === 'disabled' ? undefined : backendOrUndefined()
}

/**
 * Reports the player's progress in the onboarding to the backend, without waiting for the result. A lost report does no
 * harm.
 */
function report(callBackend: (client: ProcedureClient) => Promise<unknown>): void {
  const client = signedInBackend()
  if (client) void callBackend(client)
}

export const syncOnboardingStep = (stepId: OnboardingStepId, elapsedMsDelta: number) =>
  report((client) => updateOnboardingStep({ client, stepId, elapsedMsDelta }))

export const syncOnboardingComplete = (skipped: boolean) => report((client) => completeOnboarding({ client, skipped }))

export const syncOnboardingReset = () => report((client) => resetOnboardingState({ client }))
