import { useRef, useState } from 'react'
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

/** Text field for the player's name. Saves on blur and on Enter. */
export function NameRow({ name, placeholder, save }: NameRowProps) {
  const [draft, setDraft] = useState<string | null>(null)
  const [errorText, setErrorText] = useState<string | null>(null)
  const [isSaving, setSaving] = useState(false)
  const [isSaved, showSaved] = useTimedFlag(2500)
  const latestSave = useRef(0)

  async function saveName() {
    if (draft === null || draft.trim() === name.trim()) {
      setDraft(null)
      setErrorText(null)
      return
    }
    latestSave.current += 1
    const currentSave = latestSave.current
    setSaving(true)
    const outcome = await save(draft)
    if (currentSave !== latestSave.current) return
    setSaving(false)
    setErrorText(outcome.ok ? null : outcome.reason)
    if (outcome.ok) {
      setDraft(null)
      showSaved()
    }
  }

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
          {isSaving && <Spinner />}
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
