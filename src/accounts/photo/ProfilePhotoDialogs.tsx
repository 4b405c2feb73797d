import { AvatarCropModal } from './AvatarCropModal'
import { AvatarSourceSheet } from './AvatarSourceSheet'
import type { ProfilePhoto } from './useProfilePhotoEditor'

type ProfilePhotoDialogsProps = {
  photo: ProfilePhoto
  /** The photo that others see now; only that one can be removed. */
  storedUrl: string | null
}

export function ProfilePhotoDialogs({ photo: { canEdit, state, editor }, storedUrl }: ProfilePhotoDialogsProps) {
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
