import { LazyExtra } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { useWhenNoDialog } from '../../shell/controls/useWhenNoDialog'
import { usePageVisible } from '../../shell/hooks/usePageVisible'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { pendingLevelUp } from './levelUpEnvelope'

const LEVEL_UP_OVERLAY = lazyComponent(() => import('./LevelUpOverlay').then((m) => m.LevelUpOverlay))

/**
 * Shows the "level up" screen if the player has a new level that was not celebrated yet. It closes by itself, so it is
 * shown only while the player can see the page. `waitMs` delays it until the page's own animations are over.
 */
export function PendingLevelUpOverlay({ waitMs }: { waitMs?: number }) {
  const levelUp = useLocalRecord(pendingLevelUp)
  const isPageVisible = usePageVisible()
  const canShow = useWhenNoDialog(levelUp !== null && isPageVisible, { waitMs })
  return (
    levelUp &&
    canShow && <LazyExtra code={LEVEL_UP_OVERLAY} props={{ envelope: levelUp, onDismiss: pendingLevelUp.clear }} />
  )
}
