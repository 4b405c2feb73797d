import { useEffect, useState } from 'react'
import { LateExtra, lateCode } from '../../shell/controls/LatePart'
import { useTopDialog } from '../../shell/controls/openDialogs'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { stagedLevelUp } from './levelUpEnvelope'

const OVERLAY = lateCode(() => import('./LevelUpOverlay').then((m) => m.LevelUpOverlay))

interface LevelUpMomentProps {
  /** What the page itself has to tell comes first. */
  waitMs?: number
  /** It may lie over a dialog that stays open. */
  coversDialogs?: boolean
}

/** Celebrates the player's new level, if there is one that was not celebrated yet. */
export function LevelUpMoment({ waitMs = 600, coversDialogs = false }: LevelUpMomentProps) {
  const levelUp = useLocalRecord(stagedLevelUp)
  const isCovered = useTopDialog() !== null && !coversDialogs
  const isDue = levelUp !== null
  const [hasBegun, setBegun] = useState(false)
  useEffect(() => {
    if (!isDue) setBegun(false)
    if (!isDue || isCovered) return
    const timer = setTimeout(() => setBegun(true), waitMs)
    return () => clearTimeout(timer)
  }, [isDue, isCovered, waitMs])
  return (
    levelUp && hasBegun && <LateExtra code={OVERLAY} props={{ envelope: levelUp, onDismiss: stagedLevelUp.clear }} />
  )
}
