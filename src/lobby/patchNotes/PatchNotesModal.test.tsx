// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { PatchNotesModal } from './PatchNotesModal'
import { isPatchNoteUnseen, latestPatchNote, markPatchNotesSeen } from './patchNotes'

afterEach(cleanup)

test.each(['patch-notes-got-it', 'patch-notes-close'])(
  'patch notes stay unread until they are closed by %s',
  (closeButtonId) => {
    // Both runs share one storage, and the first leaves the newest version marked as seen. Storing
    // a different version here makes the note unread again for each run.
    markPatchNotesSeen('1.6.6')
    const note = latestPatchNote()
    // Narrows the type, as an empty list of notes gives null.
    if (!note) throw new Error('no release notes')
    const onClose = vi.fn()
    expect(isPatchNoteUnseen(note.version)).toBe(true)
    render(<PatchNotesModal open note={note} onClose={onClose} />)
    fireEvent.click(screen.getByTestId(closeButtonId))
    expect(onClose).toHaveBeenCalledOnce()
    expect(isPatchNoteUnseen(note.version)).toBe(false)
  },
)
