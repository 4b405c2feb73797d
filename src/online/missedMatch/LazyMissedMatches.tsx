import { signedInUserId, useIdentity } from '../../accounts/session/playerIdentity'
import { LazyExtra } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'

const MISSED_MATCHES = lazyComponent(() => import('./MissedMatches').then((m) => m.MissedMatches))

/** Shows members the results of matches whose end they missed. Guests see nothing, because they earn no rewards. */
export function LazyMissedMatches({ coversDialogs }: { coversDialogs?: boolean }) {
  const userId = signedInUserId(useIdentity())
  return userId && <LazyExtra code={MISSED_MATCHES} props={{ userId, coversDialogs }} />
}
