import { LateExtra, lateCode } from '../../shell/controls/LatePart'
import { useFreeMoment } from '../../shell/controls/useFreeMoment'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { stagedLevelUp } from './levelUpEnvelope'

const OVERLAY = lateCode(() => import('./LevelUpOverlay').then((m) => m.LevelUpOverlay))

/**
 * Shows the "level up" screen if the player has a new level that was not celebrated yet. `waitMs` delays it until the
 * page's own animations are over.
 */
export function LevelUpMoment({ waitMs }: { waitMs?: number }) {
  const levelUp = useLocalRecord(stagedLevelUp)
  const isFree = useFreeMoment(levelUp !== null, { waitMs })
  return levelUp && isFree && <LateExtra code={OVERLAY} props={{ envelope: levelUp, onDismiss: stagedLevelUp.clear }} />
}
