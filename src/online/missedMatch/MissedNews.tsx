import { memberId, useWhoPlays } from '../../accounts/session/whoPlays'
import { LateExtra, lateCode } from '../../shell/controls/LatePart'

const MISSED_MATCHES = lateCode(() => import('./MissedMatches').then((m) => m.MissedMatches))

/** Results of matches whose end a member missed. Guests earn no rewards, so there is nothing to show them. */
export function MissedNews({ coversDialogs }: { coversDialogs?: boolean }) {
  const userId = memberId(useWhoPlays())
  return userId && <LateExtra code={MISSED_MATCHES} props={{ userId, coversDialogs }} />
}
