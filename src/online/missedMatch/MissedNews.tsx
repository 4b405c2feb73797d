import { memberId, useWhoPlays } from '../../accounts/session/whoPlays'
import { LateExtra, lateCode } from '../../shell/controls/LatePart'

const MISSED_MATCHES = lateCode(() => import('./MissedMatches').then((m) => m.MissedMatches))

/** How matches have ended that a member did not see. Guests earn nothing that could wait for them. */
export function MissedNews({ coversDialogs }: { coversDialogs?: boolean }) {
  const userId = memberId(useWhoPlays())
  return userId && <LateExtra code={MISSED_MATCHES} props={{ userId, coversDialogs }} />
}
