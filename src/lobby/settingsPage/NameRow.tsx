import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { DISPLAY_NAME_MAX_LENGTH } from '../../accounts/guest/validateDisplayName'
import { Spinner } from '../../shell/controls/Spinner'
import { useTimedFlag } from '../../shell/hooks/useTimedFlag'
import { SettingsRow } from '../settingsKit/SettingsRow'

type SaveResult = { ok: true } | { ok: false; reason: string }

type NameRowProps = {
  name: string
  /** Name that other players see if the player has not chosen one. */
  placeholder: string
  save: (name: string) => SaveResult | Promise<SaveResult>
}

/** Text field for the player's name. Saves on blur, on Enter, and when the page is left. */
export function NameRow({ name, placeholder, save }: NameRowProps) {
  const [draft, setDraft] = useState<string | null>(null)
  const latestDraft = useRef(draft)
  latestDraft.current = draft
  const [errorText, setErrorText] = useState<string | null>(null)
  /** The name that is being saved. */
  const [pendingName, setPendingName] = useState<string | null>(null)
  const [isSaved, showSaved] = useTimedFlag(2500)
  const latestSave = useRef<{ name: string } | null>(null)

  async function saveName() {
    if (draft === null || draft.trim() === (pendingName ?? name).trim()) {
      if (pendingName !== null) return
      setDraft(null)
      setErrorText(null)
      return
    }
    const currentSave = { name: draft }
    latestSave.current = currentSave
    setPendingName(draft)
    const outcome = await save(draft)
    if (currentSave !== latestSave.current) return
    setPendingName(null)
    setErrorText(outcome.ok ? null : outcome.reason)
    // The player may have corrected the name in the meantime.
    if (outcome.ok && latestDraft.current === draft) {
      setDraft(null)
      showSaved()
    }
  }

  // When the player goes back to another page, the field disappears without a blur event.
  const saveBeforeLeaving = useEffectEvent(() => {
    // A name that could not be saved is not sent again. It could replace a newer one from another device.
    if (draft !== latestSave.current?.name) void saveName()
  })
  useEffect(() => () => saveBeforeLeaving(), [])

  return (
    <SettingsRow
      testId="settings-display-name"
      name="Display name"
      desc={
        <span role="status" data-tone={errorText ? 'danger' : undefined} data-testid="settings-display-name-note">
          {errorText ?? (isSaved ? 'Saved ✓' : 'Shown to other players at the table')}
        </span>
      }
      control={({ disabled: _, ...controlAttributes }) => (
        <>
          {pendingName !== null && <Spinner />}
          <input
            {...controlAttributes}
            className="v-input"
            type="text"
            autoComplete="nickname"
            enterKeyHint="done"
            maxLength={DISPLAY_NAME_MAX_LENGTH}
            aria-invalid={errorText ? true : undefined}
            placeholder={placeholder}
            value={draft ?? name}
            onChange={({ target }) => setDraft(target.value)}
            onBlur={() => void saveName()}
            onKeyDown={({ key, currentTarget }) => key === 'Enter' && currentTarget.blur()}
          />
        </>
      )}
    />
  )
}
