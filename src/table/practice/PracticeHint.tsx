/*
 * Looks up the text for a tip key and renders it as a polite live region, which screen readers
 * announce without interrupting.
 */
import { isPracticeTipKey, PRACTICE_TIPS } from '../../engine/practice/practiceTips'
import '../../shell/controls/controls.css'
import './PracticeHint.css'

/** A tip for beginners, in a corner that the hand never covers. */
export function PracticeHint({ hintKey }: { hintKey?: string | null }) {
  // A missing or unknown key renders nothing, and the check narrows the type for the lookup below.
  if (!isPracticeTipKey(hintKey)) return null
  return (
    <aside
      className="v-card practice-hint"
      role="status"
      aria-live="polite"
      data-testid="practice-beginner-hint"
      data-hint-key={hintKey}
    >
      <p className="practice-hint-eyebrow">Practice tip</p>
      <p data-testid="practice-beginner-hint-body">{PRACTICE_TIPS[hintKey]}</p>
    </aside>
  )
}
