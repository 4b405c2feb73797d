/*
 * Holds the state of the form for a new club and renders the form. The two are separate:
 * useClubForm runs in a component that outlives the form, and its result is passed in as the form
 * prop. Each input reports its change through change, and submitting trims the texts, calls the
 * given createClub and stores either an empty form or an error text. The form itself keeps no
 * state, so it can be removed and shown again at any time.
 */
import { type FormEvent, useId, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Field } from '../../shell/controls/Field'
import { ClubsError } from './ClubsNotice'
import { CLUB_ERROR_CODES, CLUB_LENGTHS, clubsErrorMessage } from './clubsError'
import type { ClubJoinPolicy, CreateClubInput } from './clubsService'

/**
 * Serves as the first state, as the state after a success and, through typeof, as the type of the
 * fields. The declared type keeps joinPolicy from being narrowed to plain string.
 */
const EMPTY_FORM: { name: string; motto: string; joinPolicy: ClubJoinPolicy } = {
  name: '',
  motto: '',
  joinPolicy: 'open',
}

/**
 * State of the form that creates a club. It is kept outside the form, so that the entered text is still there after the
 * player has looked at another club.
 */
export function useClubForm(createClub: (club: CreateClubInput) => Promise<void>) {
  const [form, setForm] = useState(EMPTY_FORM)
  const [isSubmitting, setIsSubmitting] = useState(false)
  const [error, setError] = useState<string | null>(null)

  // Never rejects, because a failure ends up in error as a text for players. The form can
  // therefore call it without waiting for the promise.
  async function submit() {
    setIsSubmitting(true)
    setError(null)
    // The trimmed name is also the emblem's seed, so " Kandy Lake " and "Kandy Lake" give the same
    // emblem.
    const name = form.name.trim()
    try {
      // The emblem is derived from the name, so that clubs look different.
      await createClub({ name, motto: form.motto.trim(), joinPolicy: form.joinPolicy, emblemSeed: name })
      // Reached only if createClub succeeded. After a failure the entered text stays, so that the
      // player can correct it and submit again.
      setForm(EMPTY_FORM)
    } catch (thrown) {
      setError(clubsErrorMessage(thrown))
    }
    // Runs after success and failure alike, since the catch block does not throw again. Otherwise
    // the form would stay busy after an error.
    setIsSubmitting(false)
  }

  // Merges into the latest state and not into the one of this render, so two changes in quick
  // succession do not undo each other.
  const change = (changedFields: Partial<typeof EMPTY_FORM>) => setForm((form) => ({ ...form, ...changedFields }))
  return { ...form, change, submit, isSubmitting, error, clearError: () => setError(null) }
}

interface FoundClubFormProps {
  /**
   * The whole result of the hook, which the parent has to create and keep.
   */
  form: ReturnType<typeof useClubForm>
  isSignedOut: boolean
  onCancel: () => void
}

export function FoundClubForm({ form, isSignedOut, onCancel }: FoundClubFormProps) {
  // Gives the select and the textarea ids that are unique on the page, so that each label is tied
  // to its own control.
  const ids = useId()
  const { name, motto, joinPolicy, change, isSubmitting } = form
  // Signed-out visitors see the request to sign in before they submit anything. An error from a
  // submission takes its place.
  const error = form.error ?? (isSignedOut ? CLUB_ERROR_CODES.unauthenticated : null)
  // Without preventDefault the browser would submit the form itself and load the page anew, which
  // loses the entered text.
  const onSubmit = (event: FormEvent) => {
    event.preventDefault()
    void form.submit()
  }

  // The submit button tests the trimmed name in addition to minLength, which counts spaces: "ab "
  // has 3 characters, but only 2 remain after trimming. The select turns its plain string into one
  // of the two policies, with invite_only for everything but "open".
  return (
    <form className="v-card clubs-form" onSubmit={onSubmit} data-testid="clubs-create-form">
      <h2 className="v-heading" data-testid="clubs-create-banner">
        Found a new club
      </h2>
      <Field
        label={`Club name (${CLUB_LENGTHS.shortestName}–${CLUB_LENGTHS.longestName} chars)`}
        required
        minLength={CLUB_LENGTHS.shortestName}
        maxLength={CLUB_LENGTHS.longestName}
        placeholder="e.g. Emerald Knights"
        autoComplete="off"
        value={name}
        onChange={(event) => change({ name: event.target.value })}
        data-testid="clubs-create-name-input"
      />
      <div className="v-field">
        <label htmlFor={`${ids}-policy`}>Join policy</label>
        <select
          id={`${ids}-policy`}
          className="v-input"
          value={joinPolicy}
          onChange={(event) => change({ joinPolicy: event.target.value === 'open' ? 'open' : 'invite_only' })}
          data-testid="clubs-create-policy-select"
        >
          <option value="open">Open — anyone can join</option>
          <option value="invite_only">Invite only — nobody can be invited yet</option>
        </select>
      </div>
      <div className="v-field clubs-form-motto">
        <label htmlFor={`${ids}-motto`}>Motto (optional, up to {CLUB_LENGTHS.longestMotto} chars)</label>
        <textarea
          id={`${ids}-motto`}
          className="v-input"
          rows={2}
          maxLength={CLUB_LENGTHS.longestMotto}
          placeholder="A short rallying line — what the club stands for."
          value={motto}
          onChange={(event) => change({ motto: event.target.value })}
          data-testid="clubs-create-motto-input"
        />
      </div>
      {error && <ClubsError text={error} isSignedOut={isSignedOut} />}
      <footer>
        <Button disabled={isSubmitting} onClick={onCancel} data-testid="clubs-create-cancel">
          Cancel
        </Button>
        <Button
          type="submit"
          tone="gold"
          busy={isSubmitting}
          disabled={name.trim().length < CLUB_LENGTHS.shortestName}
          data-testid="clubs-create-submit"
        >
          {isSubmitting ? 'Founding…' : 'Found Club'}
        </Button>
      </footer>
    </form>
  )
}
