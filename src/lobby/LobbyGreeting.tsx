import { type ComponentType, useEffect, useState } from 'react'
import { LateExtra, lateCode } from '../shell/controls/LatePart'
import { useTopDialog } from '../shell/controls/openDialogs'
import { isPatchNoteUnseen, latestPatchNote } from './patchNotes/patchNotes'
import { DailyStreakModal } from './streak/DailyStreakModal'
import { getDailyStreakStatus } from './streak/dailyStreak'

type GreetingProps = { open: boolean }

/**
 * Delays a greeting dialog while another dialog is open. On a slow connection the player may have opened one before the
 * greeting is loaded.
 */
const inTurn = <Props extends GreetingProps>(Greeting: ComponentType<Props>) =>
  function InTurn(props: Props) {
    const isFree = useTopDialog() === null && props.open
    const [hasBegun, setBegun] = useState(isFree)
    useEffect(() => {
      if (isFree) setBegun(true)
    }, [isFree])
    return hasBegun && <Greeting {...props} />
  }

const NOTE = lateCode(() => import('./patchNotes/PatchNotesModal').then((m) => inTurn(m.PatchNotesModal)))
/** Time after which the daily streak is shown first, if the patch notes are still loading. */
const NOTE_PATIENCE_MS = 3000

const Streak = inTurn(DailyStreakModal)

/** Shows the greeting dialogs one after the other: new patch notes, then the daily streak. */
export function LobbyGreeting() {
  const [note] = useState(latestPatchNote)
  const [isStreakDue, setStreakDue] = useState(() => getDailyStreakStatus().kind !== 'claimed_today')
  const [isNoteDue, setNoteDue] = useState(() => note !== null && isPatchNoteUnseen(note.version))
  const [isNoteLate, setNoteLate] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setNoteLate(!NOTE.here), NOTE_PATIENCE_MS)
    return () => clearTimeout(timer)
  }, [])
  return (
    <>
      {isStreakDue && <Streak open={isNoteLate || !isNoteDue} onClose={() => setStreakDue(false)} />}
      {note && isNoteDue && (
        <LateExtra code={NOTE} props={{ open: !isNoteLate || !isStreakDue, note, onClose: () => setNoteDue(false) }} />
      )}
    </>
  )
}
