/*
 * Shows the source sheet while sheetOpen is true and the crop dialog while cropFile is set, and
 * forwards their results to the editor.
 */
import { AvatarCropModal } from './AvatarCropModal'
import { AvatarSourceSheet } from './AvatarSourceSheet'
import type { ProfilePhoto } from './useProfilePhotoEditor'

type ProfilePhotoDialogsProps = {
  photo: ProfilePhoto
  /** URL of the saved photo. Only a saved photo can be removed. */
  storedUrl: string | null
}

export function ProfilePhotoDialogs({ photo: { canEdit, state, editor }, storedUrl }: ProfilePhotoDialogsProps) {
  // Without permission to edit, neither dialog is mounted, whatever the state contains.
  if (!canEdit) return null
  return (
    <>
      <AvatarSourceSheet
        open={state.sheetOpen}
        canRemove={Boolean(storedUrl)}
        onFilePicked={editor.pickFile}
        onRemove={editor.remove}
        onClose={editor.closeSheet}
      />
      {state.cropFile && (
        <AvatarCropModal file={state.cropFile} onSave={editor.saveCrop} onCancel={editor.cancelCrop} />
      )}
    </>
  )
}
