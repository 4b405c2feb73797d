import { useState } from 'react'
import { PatchNotesModal } from './patchNotes/PatchNotesModal'
import { isPatchNoteUnseen, latestPatchNote } from './patchNotes/patchNotes'
import { DailyStreakModal } from './streak/DailyStreakModal'
import { getDailyStreakStatus } from './streak/dailyStreak'

/** What meets a player on the way in, one after the other: what is new, then today's streak. */
export function LobbyGreeting() {
  const [note] = useState(latestPatchNote)
  const [isStreakOpen, setStreakOpen] = useState(() => getDailyStreakStatus().kind !== 'claimed_today')
  const [isNoteOpen, setNoteOpen] = useState(() => note !== null && isPatchNoteUnseen(note.version))
  return (
    <>
      <DailyStreakModal open={isStreakOpen && !isNoteOpen} onClose={() => setStreakOpen(false)} />
      {note && <PatchNotesModal open={isNoteOpen} note={note} onClose={() => setNoteOpen(false)} />}
    </>
  )
}
