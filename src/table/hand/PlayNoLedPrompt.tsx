import type { TableView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { useRuleProfile } from '../profile/useRuleProfile'
import { SuitGlyph } from '../trick/SuitGlyph'
import { missingSuitHint } from './missingSuitHint'

/** Tells a player who cannot follow suit which cards can be played. The table's live region announces the same hint. */
export function PlayNoLedPrompt({ view }: { view: TableView }) {
  const { ownerOpensWithTrumpCardOnly } = useRuleProfile()
  const cx = useCx()
  const hint = missingSuitHint(view, ownerOpensWithTrumpCardOnly)
  if (!hint) return null
  return (
    <div
      className={cx('pt-note pt-plate pt-no-led')}
      data-testid="play-no-led-prompt"
      data-trump-hidden={view.trump !== null && !view.trump.revealed}
      role="status"
      aria-live="off"
    >
      {hint.start} <SuitGlyph suit={hint.suit} /> — {hint.advice}
    </div>
  )
}
