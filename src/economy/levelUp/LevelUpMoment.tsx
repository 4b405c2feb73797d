import { LateExtra, lateCode } from '../../shell/controls/LatePart'
import { useFreeMoment } from '../../shell/controls/useFreeMoment'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { stagedLevelUp } from './levelUpEnvelope'

const OVERLAY = lateCode(() => import('./LevelUpOverlay').then((m) => m.LevelUpOverlay))

/** Celebrates the player's new level, if there is one that was not celebrated yet. What the page itself tells comes first. */
export function LevelUpMoment({ waitMs }: { waitMs?: number }) {
  const levelUp = useLocalRecord(stagedLevelUp)
  const isFree = useFreeMoment(levelUp !== null, { waitMs })
  return levelUp && isFree && <LateExtra code={OVERLAY} props={{ envelope: levelUp, onDismiss: stagedLevelUp.clear }} />
}
