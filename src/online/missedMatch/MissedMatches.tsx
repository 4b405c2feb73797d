import { useEffect } from 'react'
import { signedInUserId, useIdentity } from '../../accounts/session/playerIdentity'
import { withTimeout } from '../../shell/backend/withTimeout'
import { LazyExtra } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { useWhenNoDialog } from '../../shell/controls/useWhenNoDialog'
import { onReconnectOrReturn } from '../../shell/device/onReconnectOrReturn'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { useLastPrivateRoom } from '../room/privateRoomSession'
import { collectMissedMatches, missedMatches } from './missedMatches'

const POLL_INTERVAL_MS = 15_000
/**
 * The delay before the result is shown. Shorter than the delay of the dialog for a new level, so that the result is
 * shown first.
 */
const RESULT_DELAY_MS = 200

/** Loaded on demand, because the dialog needs much of the table's code, and most pages show no table. */
const DIALOG = lazyComponent(() => import('./MissedMatchDialog').then((m) => m.MissedMatchDialog))

const DIALOG_TIMEOUT_MS = 5000

/**
 * Loads the dialog before a match is claimed. Otherwise, the dialog for a new level would appear first. If the download
 * fails or takes too long, the match is claimed without it.
 */
const loadDialog = () => withTimeout(DIALOG_TIMEOUT_MS, DIALOG.load()).catch(() => {})

type MissedMatchesProps = { coversDialogs?: boolean }

/**
 * Shows members the results and rewards of matches that ended while they were disconnected or their phone was asleep.
 * Guests see nothing, because they earn no rewards.
 */
export function MissedMatches(props: MissedMatchesProps) {
  const userId = signedInUserId(useIdentity())
  return userId && <MemberMatches {...props} userId={userId} />
}

function MemberMatches({ userId, coversDialogs }: MissedMatchesProps & { userId: string }) {
  const [match] = useLocalRecord(missedMatches)
  const hasSeat = useLastPrivateRoom() !== null
  useEffect(() => {
    const poll = () => {
      if (!document.hidden) void collectMissedMatches(userId, loadDialog)
    }
    poll()
    const stop = onReconnectOrReturn(poll)
    // If the player still has a seat, the match there may still be running. The page then polls until it has ended.
    const timer = hasSeat ? setInterval(poll, POLL_INTERVAL_MS) : undefined
    return () => {
      stop()
      clearInterval(timer)
    }
  }, [userId, hasSeat])
  const canShowDialog = useWhenNoDialog(match !== undefined, { waitMs: RESULT_DELAY_MS, coversDialogs })
  return match && canShowDialog && <LazyExtra key={match.match_id} code={DIALOG} props={{ match, userId }} />
}
