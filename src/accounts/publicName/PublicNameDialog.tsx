import { type FormEvent, useId, useRef, useState } from 'react'
import * as v from 'valibot'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { Field } from '../../shell/controls/Field'
import { useWhenNoDialog } from '../../shell/controls/useWhenNoDialog'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { DISPLAY_NAME_MAX_LENGTH } from '../guest/validateDisplayName'
import { saveAccountName } from '../profile/saveAccountName'
import { type AuthUser, publicNameOf, resolveDisplayName } from '../session/authUser'
import './PublicNameDialog.css'

type PublicNameDialogProps = {
  user: AuthUser
  /** Called if the player keeps the current name. After a new name was saved, the account no longer needs the dialog. */
  onKeep: () => void
  /** Called if the player closes the dialog without an answer. The typed name stays for the next time. */
  onPostpone: () => void
}

/** Asks under which name other players see the player, as soon as no other dialog is open. */
export const PublicNameDialog = (props: PublicNameDialogProps) =>
  useWhenNoDialog(true, { waitMs: 0 }) && <OpenDialog {...props} />

/** The name that the player has typed but not saved yet. Empty if the player has not changed the suggestion. */
const typedName = createLocalRecord({
  key: 'velmora304.typedPublicName.v1',
  schema: v.string(),
  initial: () => '',
})

/** Returns the name from the account, without words for which there is no space. */
function suggestName(user: AuthUser): string {
  const name = resolveDisplayName(user, publicNameOf(user))
  const [wholeWords = name.slice(0, DISPLAY_NAME_MAX_LENGTH)] = name.match(WHOLE_WORDS) ?? []
  return wholeWords.trim()
}
const WHOLE_WORDS = new RegExp(`^.{1,${DISPLAY_NAME_MAX_LENGTH}}(?!\\S)`)

/** Taps within this time are ignored, because they were meant for the page that the question now covers. */
const READING_MS = 1000

function OpenDialog({ user, onKeep, onPostpone }: PublicNameDialogProps) {
  const titleId = useId()
  const currentName = publicNameOf(user)
  const suggestion = suggestName(user)
  const [name, setName] = useState(() => typedName.read() || suggestion)
  const [errorText, setErrorText] = useState<string | null>(null)
  const [isSaving, setSaving] = useState(false)
  const isUntouched = name === suggestion
  /** True after the player has tapped the field, which opens the phone's keyboard. */
  const isTyping = useRef(false)
  /** The time from which taps count. */
  const readAtMs = useRef(performance.now() + READING_MS)
  const isRead = () => performance.now() >= readAtMs.current

  function changeName(name: string) {
    setName(name)
    typedName.write(name === suggestion ? '' : name)
  }

  function keepName() {
    typedName.clear()
    onKeep()
  }

  /** A tap beside the dialog may only be meant to close the keyboard. */
  function handleOutsideClick() {
    if (isUntouched && !isTyping.current) return keepName()
    isTyping.current = false
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  }

  async function save(event: FormEvent) {
    event.preventDefault()
    setSaving(true)
    const result = await saveAccountName(name)
    setSaving(false)
    if (result.ok) typedName.clear()
    setErrorText(result.ok ? null : result.reason)
  }

  return (
    <Dialog
      labelledBy={titleId}
      testId="public-name"
      busy={isSaving}
      onDismiss={() => (isUntouched && isRead() ? keepName() : onPostpone())}
      onOutsideClick={() => isRead() && handleOutsideClick()}
    >
      <form
        className="v-sheet public-name"
        onSubmit={save}
        onInput={() => {
          readAtMs.current = 0
        }}
        onClickCapture={(event) => {
          if (isRead()) return
          event.preventDefault()
          event.stopPropagation()
        }}
      >
        <h2 id={titleId}>Your name in the game</h2>
        <p className="v-note">
          Other players see it at the table, on ladders, in clubs and when they look for friends.
        </p>
        <Field
          label="Name"
          hideLabel
          autoComplete="nickname"
          enterKeyHint="done"
          maxLength={DISPLAY_NAME_MAX_LENGTH}
          value={name}
          readOnly={isSaving}
          note="You can change it in the settings at any time."
          error={errorText}
          data-testid="public-name-input"
          onPointerDown={() => {
            isTyping.current = true
          }}
          onChange={({ target }) => changeName(target.value)}
        />
        <div className="v-ways">
          {name.trim() !== currentName && (
            <Button disabled={isSaving} data-testid="public-name-keep" onClick={keepName}>
              Stay {currentName}
            </Button>
          )}
          <Button type="submit" tone="gold" busy={isSaving} data-testid="public-name-save">
            Use this name
          </Button>
        </div>
      </form>
    </Dialog>
  )
}
