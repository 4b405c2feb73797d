import { createStore } from '../../shell/hooks/store'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import {
  AVATAR_STATUS_TEXTS,
  type AvatarFailure,
  type AvatarFailureReason,
  type AvatarUploadPhase,
  avatarErrorMessage,
  avatarFailure,
} from './avatarTexts'
import type { AvatarUploadResult } from './uploadAvatar'
import { validateAvatarFile } from './validateAvatarFile'

export type ProfilePhotoState = {
  phase: AvatarUploadPhase
  statusText: string
  /** The photo to upload, also after a failed attempt. */
  pendingFile: File | null
  /** Local URL of the pending photo, shown instead of the saved one. */
  previewUrl: string | null
  sheetOpen: boolean
  /** The photo in the crop dialog. */
  cropFile: File | null
  failureReason: AvatarFailureReason | null
  failureDetail: string
}

type PhotoServices = {
  /** False if the browser would save random pixels instead of the photo. */
  canReadPhotos(): boolean
  upload(file: File): Promise<AvatarUploadResult>
  remove(): Promise<{ ok: true } | { ok: false; message: string }>
  /** Shows the photo in all avatars on the page. */
  show(url: string | null): void
}

export type ProfilePhotoEditor = ReturnType<typeof createProfilePhotoEditor>

/**
 * State machine for changing the profile photo: select, crop, upload or remove. After an error the old photo is kept.
 */
export function createProfilePhotoEditor({ canReadPhotos, upload, remove, show }: PhotoServices) {
  const store = createStore<ProfilePhotoState>({
    phase: 'idle',
    statusText: '',
    pendingFile: null,
    previewUrl: null,
    sheetOpen: false,
    cropFile: null,
    failureReason: null,
    failureDetail: '',
  })
  const { read, patch: updateState } = store

  const enterPhase = (phase: AvatarUploadPhase, change: Partial<ProfilePhotoState> = {}) =>
    updateState({ phase, statusText: AVATAR_STATUS_TEXTS[phase], failureReason: null, failureDetail: '', ...change })

  const fail = ({ reason, message }: Omit<AvatarFailure, 'ok'>, statusText = avatarErrorMessage(reason)) =>
    updateState({ phase: 'error', statusText, failureReason: reason, failureDetail: message })

  function setPending(file: File | null) {
    const { previewUrl } = read()
    if (previewUrl) URL.revokeObjectURL(previewUrl)
    updateState({ pendingFile: file, previewUrl: file && previewOf(file) })
  }

  async function uploadPending() {
    const file = read().pendingFile
    if (!file || read().phase === 'uploading') return
    enterPhase('uploading')
    let result: AvatarUploadResult
    try {
      result = await upload(file)
    } catch (thrown) {
      const message = thrownMessage(thrown, 'Storage call threw before responding.')
      result = { ok: false, reason: 'STORAGE_FAILED', message }
    }
    if (!result.ok) return fail(result)
    show(result.publicUrl)
    setPending(null)
    enterPhase('success')
  }

  /** Discards the pending photo and returns whether the new file is valid. */
  function checkNewFile(file: File): boolean {
    setPending(null)
    const validation = canReadPhotos()
      ? validateAvatarFile(file)
      : avatarFailure('CANVAS_BLOCKED', 'The browser returns random pixels.')
    if (!validation.ok) fail(validation)
    return validation.ok
  }

  function cancel() {
    setPending(null)
    enterPhase('idle')
  }

  return {
    getSnapshot: read,
    subscribe: store.subscribe,

    edit() {
      if (!isBusy(read())) enterPhase('selecting', { sheetOpen: true })
    },
    closeSheet() {
      updateState({ sheetOpen: false })
      if (read().cropFile) return
      // After a failed upload, the photo is still pending and can be uploaded again.
      enterPhase(read().pendingFile ? 'ready' : 'idle')
    },
    pickFile(file: File) {
      updateState({ sheetOpen: false })
      if (checkNewFile(file)) enterPhase('processing', { cropFile: file })
    },
    cancelCrop() {
      updateState({ cropFile: null })
      enterPhase('idle')
    },
    saveCrop(file: File): Promise<void> {
      updateState({ cropFile: null })
      setPending(file)
      return uploadPending()
    },
    /** Uploads a file from the plain file input, without cropping. */
    pickDirectly(file: File | undefined) {
      if (read().phase === 'uploading') return
      if (!file) return cancel()
      if (!checkNewFile(file)) return
      setPending(file)
      enterPhase('ready', { sheetOpen: false, cropFile: null })
    },
    save: uploadPending,
    cancel,

    async remove() {
      setPending(null)
      enterPhase('uploading', { sheetOpen: false, statusText: 'Removing photo…' })
      const result = await remove()
      if (!result.ok) {
        const failure = { reason: 'PROFILE_UPDATE_FAILED', message: result.message } as const
        return fail(failure, "Couldn't remove the photo. Try again.")
      }
      show(null)
      enterPhase('idle')
    },

    /** Releases the preview's memory when the page is closed. */
    dispose: () => setPending(null),
  }
}

export const isBusy = ({ phase }: ProfilePhotoState) => phase === 'processing' || phase === 'uploading'
export const canSave = ({ phase, pendingFile }: ProfilePhotoState) =>
  pendingFile !== null && (phase === 'ready' || phase === 'error')
export const canCancel = (state: ProfilePhotoState) => state.pendingFile !== null && !isBusy(state)

function previewOf(file: File): string | null {
  try {
    return URL.createObjectURL(file)
  } catch {
    return null
  }
}
