/*
 * Binds a photo editor to the signed-in user and exposes its live state to the page. A change of
 * user id builds a new editor, and the component re-renders through the editor's own subscription.
 * The callbacks read the shared avatar store at the moment they run, so a result that arrives late
 * is compared with the account that is current by then.
 */
import { useEffect, useMemo, useRef, useSyncExternalStore } from 'react'
import { getBackendClient } from '../../shell/backend/backend'
import { isCanvasReadable } from '../../shell/device/isCanvasReadable'
import { profileAvatarStore, setProfileAvatarUrl } from '../avatar/profileAvatarStore'
import { authStore } from '../session/authStore'
import { avatarUrlFromAuthUser } from '../session/authUser'
import { useAuth } from '../session/useAuth'
import { createProfilePhotoEditor, isBusy, type ProfilePhotoEditor, type ProfilePhotoState } from './profilePhotoEditor'
import { deleteStoredPhoto, removeAvatar } from './removeAvatar'
import { uploadAvatar } from './uploadAvatar'

export type ProfilePhoto = {
  /** False for guests and in builds without a backend. */
  canEdit: boolean
  busy: boolean
  state: ProfilePhotoState
  editor: ProfilePhotoEditor
}

/** Returns the photo editor of a page. Pass the result to the `ProfilePhoto…` components. */
export function useProfilePhotoEditor(displayName: string): ProfilePhoto {
  const { status, user, isConfigured } = useAuth()
  const userId = status === 'authenticated' && user && isConfigured ? user.id : null
  // The name lives in a ref so that a rename does not rebuild the editor and lose its state. An
  // upload reads the latest name through `getName`.
  const name = useRef(displayName)
  useEffect(() => {
    name.current = displayName
  }, [displayName])

  const editor = useMemo(() => createEditorFor(userId ?? '', () => name.current), [userId])
  // `dispose` itself is the cleanup function: it runs for the old editor when the user changes,
  // and again on unmount for the last one.
  useEffect(() => editor.dispose, [editor])
  const state = useSyncExternalStore(editor.subscribe, editor.getSnapshot)
  return { canEdit: userId !== null, busy: isBusy(state), state, editor }
}

const createEditorFor = (userId: string, getName: () => string) =>
  createProfilePhotoEditor({
    canReadPhotos: isCanvasReadable,
    async upload(file) {
      const client = getBackendClient()
      // Read before the upload, while the store still holds the photo to be replaced. Its file is
      // deleted after a successful upload and without waiting, so a failed upload leaves the old
      // photo in place.
      const previousAvatar = profileAvatarStore.read()
      const result = await uploadAvatar({ client, userId, file, displayName: getName() })
      if (result.ok && previousAvatar.authUserId === userId) void deleteStoredPhoto(client, previousAvatar.avatarUrl)
      return result
    },
    remove() {
      const hasProviderPhoto = avatarUrlFromAuthUser(authStore.getSnapshot().user) !== null
      return removeAvatar(getBackendClient, userId, profileAvatarStore.read().avatarUrl, hasProviderPhoto)
    },
    show(url) {
      // Another player may have signed in during the upload.
      if (profileAvatarStore.read().authUserId === userId) setProfileAvatarUrl(url)
    },
  })
