import { useState } from 'react'
import { LateExtra, lateCode } from '../shell/controls/LatePart'
import { isPatchNoteUnseen, latestPatchNote } from './patchNotes/patchNotes'
import { getDailyStreakStatus } from './streak/dailyStreak'

const NOTE = lateCode(() => import('./patchNotes/PatchNotesModal').then((m) => m.PatchNotesModal))
const STREAK = lateCode(() => import('./streak/DailyStreakModal').then((m) => m.DailyStreakModal))

/** What meets a player on the way in, one after the other: what is new, then today's streak. */
export function LobbyGreeting() {
  const [note] = useState(latestPatchNote)
  const [isStreakOpen, setStreakOpen] = useState(() => getDailyStreakStatus().kind !== 'claimed_today')
  const [isNoteOpen, setNoteOpen] = useState(() => note !== null && isPatchNoteUnseen(note.version))
  return (
    <>
      {isStreakOpen && <LateExtra code={STREAK} props={{ open: !isNoteOpen, onClose: () => setStreakOpen(false) }} />}
      {note && isNoteOpen && <LateExtra code={NOTE} props={{ open: true, note, onClose: () => setNoteOpen(false) }} />}
    </>
  )
}
