import { MAX_ABSENCE_SECONDS } from '../../engine/wire/absence'
import { formatCount } from '../../shell/texts/numberTexts'
import { useTimePassed } from '../../table/cinematics/useTimePassed'
import { useLeavingCost } from './useLeavingCost'

const SHOWN_MS = 12_000

/**
 * Shows for a few seconds how many coins the player's absence has cost. Appears in the same place as the notice about
 * the lost connection.
 */
export function LeavingCostNotice({ roomId }: { roomId: string }) {
  const coins = useLeavingCost(roomId)
  return coins > 0 && <TimedNotice coins={coins} />
}

function TimedNotice({ coins }: { coins: number }) {
  const isRead = useTimePassed(SHOWN_MS)
  if (isRead) return null
  return (
    <div
      className="v-note connection-notice leaving-cost"
      role="status"
      data-tone="warn"
      data-testid="gprm-leaving-cost"
    >
      <b>−{formatCount(coins)} coins</b>
      <span>Away for over {MAX_ABSENCE_SECONDS}s</span>
    </div>
  )
}
