import type { SupabaseClient } from '@supabase/supabase-js'
import { withTimeout } from '../../shell/backend/withTimeout'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import type { SaveRowResult } from '../profile/saveProfileRow'
import { type AvatarFailure, type AvatarFailureReason, avatarFailure } from './avatarTexts'
import { classifyStorageError } from './classifyStorageError'
import { AVATAR_MIME_TYPE, type ProcessedAvatarImage, processAvatarImage } from './processAvatarImage'
import { saveAvatarUrl } from './saveAvatarUrl'
import { validateAvatarFile } from './validateAvatarFile'

export const AVATAR_BUCKET = 'avatars'
/**
 * Photos are compressed strongly, because lists show up to 100 of them. This is not visible: the largest portrait has a
 * width of 120 pixels, which are 360 physical pixels on most phones.
 */
const STORED_PHOTO = { targetBytes: 50 * 1024, extraQualities: [0.75, 0.6] }
/** Timeout of an upload, long enough for two megabytes over a slow connection. */
const UPLOAD_TIMEOUT_MS = 90_000

export type AvatarUploadResult =
  { ok: true; publicUrl: string; objectPath: string; bytes: number; width: number; height: number } | AvatarFailure

/** Parts of the messages with which the database refuses a photo. */
const DATABASE_ERRORS: readonly [string, AvatarFailureReason][] = [
  ['photo was rejected', 'PHOTO_REJECTED'],
  ['photos a day', 'DAILY_LIMIT'],
]

type PathOptions = { userId: string; now?: () => Date; rand?: () => number }

type UploadOptions = PathOptions & {
  client: SupabaseClient
  file: File
  /** The player's name, used if a new profile has to be created. */
  displayName?: string | null
  process?: (file: File) => Promise<ProcessedAvatarImage>
  updateProfileRow?: (publicUrl: string) => Promise<SaveRowResult>
}

/** Returns a new path for each photo, so that caches never return the previous one. */
export function buildAvatarObjectPath({ userId, now = () => new Date(), rand = Math.random }: PathOptions): string {
  if (!userId.trim()) throw new Error('buildAvatarObjectPath: userId is required')
  const folder = userId.replace(/[^a-z\d-]/gi, '')
  if (!folder) throw new Error('buildAvatarObjectPath: userId is empty after sanitisation')
  const randomSuffix = (Math.floor(rand() * 2 ** 32) >>> 0).toString(16).padStart(8, '0')
  return `${folder}/avatar-${now().getTime()}-${randomSuffix}.jpg`
}

/** Processes and uploads a photo and saves its URL in the player's profile. Stops at the first error. */
export async function uploadAvatar(options: UploadOptions): Promise<AvatarUploadResult> {
  const { client, file, displayName, now, rand } = options
  const { process = (photo) => processAvatarImage(photo, STORED_PHOTO) } = options
  const userId = options.userId.trim()
  if (!userId) return avatarFailure('NOT_SIGNED_IN', 'Sign in to save your profile photo.')
  const validation = validateAvatarFile(file)
  if (!validation.ok) return validation

  let image: ProcessedAvatarImage
  try {
    image = await process(file)
  } catch (thrown) {
    return logFailure('process', 'PROCESS_FAILED', thrownMessage(thrown, 'Could not prepare the image.'))
  }

  const objectPath = buildAvatarObjectPath({ userId, now, rand })
  const bucket = client.storage.from(AVATAR_BUCKET)
  const storageError = await uploadFile(bucket, objectPath, image.blob)
  if (storageError !== undefined)
    return logFailure(
      'storage_upload',
      classifyStorageError(storageError),
      storageError || 'Could not upload the photo. Try again.',
    )

  const { publicUrl } = bucket.getPublicUrl(objectPath).data
  if (!publicUrl) return avatarFailure('STORAGE_FAILED', 'Upload succeeded but the URL could not be read.')

  const update = options.updateProfileRow ?? ((url) => saveAvatarUrl(url, { client, userId, displayName, now }))
  const saved = await update(publicUrl)
  if (!saved.ok) {
    const message = saved.message || 'Saved the photo but could not update your profile.'
    const reason = DATABASE_ERRORS.find(([text]) => message.includes(text))?.[1] ?? 'PROFILE_UPDATE_FAILED'
    return logFailure('profile_update', reason, message)
  }
  void requestModeration(client, userId)
  return { ok: true, publicUrl, objectPath, bytes: image.bytes, width: image.width, height: image.height }
}

type Bucket = ReturnType<SupabaseClient['storage']['from']>

/** Returns undefined on success, otherwise the storage service's error message. */
async function uploadFile(bucket: Bucket, path: string, blob: Blob): Promise<string | undefined> {
  try {
    const upload = bucket.upload(path, blob, { contentType: AVATAR_MIME_TYPE, upsert: true, cacheControl: '3600' })
    const { error } = await withTimeout(UPLOAD_TIMEOUT_MS, upload)
    return error ? (error.message ?? '') : undefined
  } catch (thrown) {
    return thrownMessage(thrown, 'Upload failed')
  }
}

async function requestModeration(client: SupabaseClient, authUserId: string) {
  try {
    await client.functions.invoke('avatar_moderate_v1', { body: { authUserId } })
  } catch {
    // A failed request is ignored, because the backend also checks new photos without it.
  }
}

function logFailure(step: AvatarStep, reason: AvatarFailureReason, message: string): AvatarFailure {
  logAvatarFailure(step, reason, message)
  return avatarFailure(reason, message)
}

type AvatarStep = 'process' | 'storage_upload' | 'profile_update'

function logAvatarFailure(step: AvatarStep, reason: AvatarFailureReason, message: string) {
  console.warn(`[avatarUpload] ${step} failed reason=${reason} message=${message}`)
}
