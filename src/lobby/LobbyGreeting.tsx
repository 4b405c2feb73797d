import { type ComponentType, useEffect, useState } from 'react'
import { LateExtra, lateCode } from '../shell/controls/LatePart'
import { useTopDialog } from '../shell/controls/openDialogs'
import { isPatchNoteUnseen, latestPatchNote } from './patchNotes/patchNotes'
import { DailyStreakModal } from './streak/DailyStreakModal'
import { getDailyStreakStatus } from './streak/dailyStreak'

/** On a slow line the player may have opened something by the time the greeting comes: it waits until that is closed. */
const inTurn = <Props extends object>(Greeting: ComponentType<Props>) =>
  function InTurn(props: Props) {
    const isFree = useTopDialog() === null
    const [hasBegun, setBegun] = useState(isFree)
    useEffect(() => {
      if (isFree) setBegun(true)
    }, [isFree])
    return hasBegun && <Greeting {...props} />
  }

const NOTE = lateCode(() => import('./patchNotes/PatchNotesModal').then((m) => inTurn(m.PatchNotesModal)))

/** What meets a player on the way in, one after the other: what is new, then today's streak. */
export function LobbyGreeting() {
  const [note] = useState(latestPatchNote)
  const [isStreakOpen, setStreakOpen] = useState(() => getDailyStreakStatus().kind !== 'claimed_today')
  const [isNoteOpen, setNoteOpen] = useState(() => note !== null && isPatchNoteUnseen(note.version))
  return (
    <>
      {isStreakOpen && <DailyStreakModal open={!isNoteOpen} onClose={() => setStreakOpen(false)} />}
      {note && isNoteOpen && <LateExtra code={NOTE} props={{ open: true, note, onClose: () => setNoteOpen(false) }} />}
    </>
  )
}
