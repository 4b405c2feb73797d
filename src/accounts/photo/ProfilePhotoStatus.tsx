/*
 * Shows the progress and outcome of a photo change, with buttons to cancel, save or try again.
 * Texts and phase come from the editor state, and canCancel and canSave decide which button is
 * enabled. Players who cannot edit get a note instead, and an idle editor shows nothing.
 */
import { useEffect, useRef } from 'react'
import { Button } from '../../shell/controls/Button'
import { useIdentity } from '../session/playerIdentity'
import { useAuth } from '../session/useAuth'
import type { AvatarUploadPhase } from './avatarTexts'
import { canCancel, canSave } from './profilePhotoEditor'
import type { ProfilePhoto } from './useProfilePhotoEditor'
import './ProfilePhotoStatus.css'
import { Spinner } from '../../shell/controls/Spinner'

/**
 * Used only while the photo is not busy, since a spinner takes this place otherwise. A phase
 * without an entry leaves the icon empty.
 */
const icons: Partial<Record<AvatarUploadPhase, string>> = { success: '✓', error: '!', ready: '•' }

/** Status of the photo upload with its buttons. Guests see why they cannot have a photo. */
export function ProfilePhotoStatus({ photo }: { photo: ProfilePhoto }) {
  const { state, editor, busy } = photo
  const { phase } = state
  const box = useRef<HTMLDivElement>(null)
  // Starts with the phase of the first render, so opening the page does not scroll. A later change
  // from idle to processing does.
  const seenPhase = useRef(phase)
  useEffect(() => {
    // Effects can run again without a phase change, as in React's Strict Mode, and must not scroll
    // then.
    if (seenPhase.current === phase) return
    seenPhase.current = phase
    // On low screens a new status would appear outside the visible area.
    box.current?.scrollIntoView({ block: 'nearest' })
  }, [phase])

  // The early returns must stay below the hooks, which React needs in the same order on each
  // render.
  if (!photo.canEdit) return <GuestNote />
  if (phase === 'idle') return null
  return (
    <div
      ref={box}
      className="v-notice profile-photo-status"
      data-tone={phase === 'error' ? 'danger' : undefined}
      data-testid="profile-avatar-uploader"
      data-state={phase}
      role="status"
      aria-live="polite"
      aria-busy={busy}
    >
      <span
        className={busy ? undefined : 'profile-photo-status-icon'}
        data-testid="profile-avatar-status-icon"
        aria-hidden="true"
      >
        {busy ? <Spinner /> : icons[phase]}
      </span>
      <span
        className="profile-photo-status-text"
        data-testid="profile-avatar-status"
        data-step={phase}
        data-reason={state.failureReason ?? ''}
        data-detail={state.failureDetail}
      >
        {state.statusText}
      </span>
      <span className="profile-photo-status-actions">
        <Button data-testid="profile-avatar-cancel" disabled={!canCancel(state)} onClick={editor.cancel}>
          Cancel
        </Button>
        <Button tone="gold" data-testid="profile-avatar-save" disabled={!canSave(state)} onClick={editor.save}>
          {phase === 'uploading' ? 'Saving…' : phase === 'error' ? 'Try again' : 'Save'}
        </Button>
      </span>
    </div>
  )
}

/**
 * A separate component, so that its hooks run only for players who cannot edit.
 */
function GuestNote() {
  const { status } = useAuth()
  // Shows nothing while the identity is unknown; otherwise a player who turns out to be signed in
  // could briefly see the guest text.
  if (useIdentity().kind === 'unknown') return null
  return (
    <div
      className="v-notice profile-photo-status"
      data-testid="profile-avatar-uploader-guest"
      data-state="guest"
      role="status"
    >
      <span className="profile-photo-status-icon" data-testid="profile-avatar-status-icon" aria-hidden="true">
        i
      </span>
      <span className="profile-photo-status-text" data-testid="profile-avatar-status" data-step="guest">
        {status === 'disabled'
          ? 'Profile photo upload requires a signed-in account. This build is guest-only.'
          : 'Sign in to upload a profile photo. Guest play stays unchanged.'}
      </span>
    </div>
  )
}
