/*
 * Displays one release note in a dialog and records its version when the player dismisses it. Both
 * buttons and `onBack` use the same `close` function, so no way out skips the record. The parent
 * owns `open` and has to clear it in `onClose`.
 */
import type { CSSProperties } from 'react'
import { AchievementMedallion } from '../../accounts/tiers/AchievementMedallion'
import { Button } from '../../shell/controls/Button'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Dialog } from '../../shell/controls/Dialog'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { markPatchNotesSeen, type PatchNote } from './patchNotes'
import './PatchNotesModal.css'

type PatchNotesModalProps = { open: boolean; note: PatchNote; onClose: () => void }

/**
 * Rows appear one after another: index 0 waits 100 ms, index 1 waits 180 ms and index 4 waits 420
 * ms.
 */
const staggeredDelay = (index: number): CSSProperties => ({ animationDelay: `${100 + 80 * index}ms` })

/** Shows the changes of a release. Closing the dialog marks them as read. */
export function PatchNotesModal({ open, note, onClose }: PatchNotesModalProps) {
  // A hook added to this component has to go above this early return.
  if (!open) return null
  // The version is stored before the parent is told, so a parent that checks for unread notes in
  // `onClose` already gets the new answer.
  const close = () => {
    markPatchNotesSeen(note.version)
    onClose()
  }
  return (
    <Dialog label="What's new" testId="patch-notes-modal" data={{ 'data-version': note.version }} onBack={close}>
      <div className="v-sheet patch-notes">
        <div className="v-sheen patch-notes-banner">What's New</div>
        <Eyebrow>
          Version {note.version} · {note.releasedAt}
        </Eyebrow>
        <h2>{note.title}</h2>
        <ul data-testid="patch-notes-highlights">
          {note.highlights.map(({ id, glyph, headline, body, tier }, index) => (
            <li key={id} className="v-row" data-testid={`patch-notes-highlight-${id}`} style={staggeredDelay(index)}>
              <AchievementMedallion id={`patch-${id}`} tier={tier} glyph={glyph} />
              <div>
                <h3 className="v-heading">{headline}</h3>
                <p className="v-note">{body}</p>
              </div>
            </li>
          ))}
        </ul>
        <div className="patch-notes-action">
          <Button tone="gold" data-testid="patch-notes-got-it" onClick={close}>
            Got it
          </Button>
        </div>
        <CloseButton aria-label="Close what's new" data-testid="patch-notes-close" onClick={close} />
      </div>
    </Dialog>
  )
}
