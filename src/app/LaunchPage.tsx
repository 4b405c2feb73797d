import { useAuth } from '../accounts/session/useAuth'
import { onboardingRedirect } from '../learn/onboarding/onboardingRecord'
import { NativeLaunchScreen } from '../shell/pages/NativeLaunchScreen'

export function LaunchPage() {
  return <NativeLaunchScreen authStatus={useAuth().status} onboardingRedirect={onboardingRedirect} />
}
