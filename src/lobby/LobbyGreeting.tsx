import { type ComponentType, useEffect, useState } from 'react'
import { useIsNameQuestionDue } from '../accounts/publicName/useIsNameQuestionDue'
import { useTodayIso } from '../economy/progression/useTodayIso'
import { LazyExtra } from '../shell/controls/LazyPart'
import { lazyComponent } from '../shell/controls/lazyComponent'
import { useTopDialog } from '../shell/controls/openDialogs'
import { isPatchNoteUnseen, latestPatchNote } from './patchNotes/patchNotes'
import { DailyStreakModal } from './streak/DailyStreakModal'
import { getDailyStreakStatus } from './streak/dailyStreak'

type GreetingProps = { open: boolean }

/**
 * Delays a greeting dialog while another dialog is open. On a slow connection the player may have opened one before the
 * greeting is loaded.
 */
const showWhenNoDialogOpen = <Props extends GreetingProps>(Greeting: ComponentType<Props>) =>
  function DelayedGreeting(props: Props) {
    const canOpen = useTopDialog() === null && props.open
    // Another dialog, such as the question about another account, may open in the same render. `useTopDialog` reports it
    // only from the second render on.
    const [isFirstRender, setFirstRender] = useState(true)
    const [hasOpened, setOpened] = useState(false)
    useEffect(() => {
      if (canOpen && !isFirstRender) setOpened(true)
      setFirstRender(false)
    }, [canOpen, isFirstRender])
    return hasOpened && <Greeting {...props} />
  }

const PATCH_NOTES_DIALOG = lazyComponent(() =>
  import('./patchNotes/PatchNotesModal').then((m) => showWhenNoDialogOpen(m.PatchNotesModal)),
)
/** Time after which the daily streak is shown first, if the patch notes are still loading. */
const PATCH_NOTES_TIMEOUT_MS = 3000

const DelayedStreakModal = showWhenNoDialogOpen(DailyStreakModal)

const isStreakClaimable = () => getDailyStreakStatus().kind !== 'claimed_today'

/** Shows the greeting dialogs one after the other: new patch notes, then the daily streak. */
export function LobbyGreeting() {
  const [note] = useState(latestPatchNote)
  const [isStreakDue, setStreakDue] = useState(isStreakClaimable)
  // In the phone app, the lobby stays open for days.
  const today = useTodayIso()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the streak is offered again on each new day.
  useEffect(() => setStreakDue(isStreakClaimable()), [today])
  const [hasNewPatchNotes, setHasNewPatchNotes] = useState(() => note !== null && isPatchNoteUnseen(note.version))
  const [isPatchNotesSlow, setPatchNotesSlow] = useState(false)
  // Players who have never chosen a name are first asked for one.
  const isNameDue = useIsNameQuestionDue()
  // The patch notes then wait for the next visit to the lobby, so that there are never three dialogs in a row.
  useEffect(() => {
    if (isNameDue) setHasNewPatchNotes(false)
  }, [isNameDue])
  useEffect(() => {
    const timer = setTimeout(() => setPatchNotesSlow(!PATCH_NOTES_DIALOG.loaded), PATCH_NOTES_TIMEOUT_MS)
    return () => clearTimeout(timer)
  }, [])
  return (
    <>
      {isStreakDue && (
        <DelayedStreakModal
          open={!isNameDue && (isPatchNotesSlow || !hasNewPatchNotes)}
          onClose={() => setStreakDue(false)}
        />
      )}
      {note && hasNewPatchNotes && (
        <LazyExtra
          code={PATCH_NOTES_DIALOG}
          props={{
            open: !isNameDue && (!isPatchNotesSlow || !isStreakDue),
            note,
            onClose: () => setHasNewPatchNotes(false),
          }}
        />
      )}
    </>
  )
}
