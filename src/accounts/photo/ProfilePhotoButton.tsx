import type { ProfilePhoto } from './useProfilePhotoEditor'
import { AVATAR_FILE_INPUT_ACCEPT } from './validateAvatarFile'
import './ProfilePhotoButton.css'

/** The edit button on the avatar. The parent element must be positioned. */
export function ProfilePhotoButton({ photo: { canEdit, busy, editor } }: { photo: ProfilePhoto }) {
  return (
    <>
      <button
        type="button"
        className="profile-photo-button"
        data-testid="profile-avatar-edit"
        disabled={!canEdit || busy}
        aria-label={canEdit ? 'Change profile photo' : 'Profile photo upload — sign in required'}
        title={canEdit ? 'Change profile photo' : 'Sign in to upload a profile photo'}
        onClick={editor.edit}
      >
        ✎
      </button>
      <input
        type="file"
        hidden
        tabIndex={-1}
        aria-hidden="true"
        data-testid="profile-avatar-file-input"
        accept={AVATAR_FILE_INPUT_ACCEPT}
        disabled={!canEdit}
        onChange={({ currentTarget: input }) => {
          editor.pickDirectly(input.files?.[0])
          // Without this, choosing the same file again would not fire a change event.
          input.value = ''
        }}
      />
    </>
  )
}
