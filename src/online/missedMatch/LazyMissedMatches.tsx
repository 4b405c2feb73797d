import { signedInUserId, useIdentity } from '../../accounts/session/playerIdentity'
import { LazyExtra, lazyComponent } from '../../shell/controls/LazyPart'

const MISSED_MATCHES = lazyComponent(() => import('./MissedMatches').then((m) => m.MissedMatches))

/** Results of matches whose end a member missed. Guests earn no rewards, so there is nothing to show them. */
export function LazyMissedMatches({ coversDialogs }: { coversDialogs?: boolean }) {
  const userId = signedInUserId(useIdentity())
  return userId && <LazyExtra code={MISSED_MATCHES} props={{ userId, coversDialogs }} />
}
