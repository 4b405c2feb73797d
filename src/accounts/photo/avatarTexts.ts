/**
 * Defines the phases and failure reasons of a photo change and the texts that players see for
 * them. Code that detects a problem, such as classifyStorageError, returns only a reason, and
 * avatarErrorMessage turns it into a sentence. The technical message travels separately in the
 * failure object. Because the text tables are typed as complete records, a new phase or reason
 * does not compile until it has a text.
 */
export type AvatarFailureReason =
  | 'EMPTY'
  | 'NOT_AN_IMAGE'
  | 'UNSUPPORTED_TYPE'
  | 'TOO_LARGE'
  | 'CANVAS_BLOCKED'
  | 'NOT_SIGNED_IN'
  | 'PROCESS_FAILED'
  | 'BUCKET_MISSING'
  | 'POLICY_MISSING'
  | 'TOO_LARGE_AT_STORAGE'
  | 'MIME_REJECTED'
  | 'NETWORK_FAILED'
  | 'STORAGE_FAILED'
  | 'PROFILE_UPDATE_FAILED'
  | 'PHOTO_REJECTED'
  | 'DAILY_LIMIT'

/** Result of a failed photo change. `message` is a technical detail; players see the text from `avatarErrorMessage`. */
export type AvatarFailure = { ok: false; reason: AvatarFailureReason; message: string }

/**
 * Sets ok to the literal false, so callers can check ok to tell a failure from a success.
 */
export const avatarFailure = (reason: AvatarFailureReason, message: string): AvatarFailure => ({
  ok: false,
  reason,
  message,
})

/**
 * ProfilePhotoStatus also writes the phase into data attributes, so renaming one affects styles or
 * tests that select by it.
 */
export type AvatarUploadPhase = 'idle' | 'selecting' | 'processing' | 'ready' | 'uploading' | 'success' | 'error'

/**
 * The error entry is a general text; the specific ones come from avatarErrorMessage.
 */
export const AVATAR_STATUS_TEXTS: Readonly<Record<AvatarUploadPhase, string>> = Object.freeze({
  idle: '',
  selecting: 'Choose a photo from your device…',
  processing: 'Preparing your photo…',
  ready: 'Looks great. Tap Save to upload.',
  uploading: 'Uploading your photo…',
  success: 'Photo updated.',
  error: 'Could not update your photo.',
})

const errorTexts: Record<AvatarFailureReason, string> = {
  EMPTY: 'That file looks empty. Pick another photo and try again.',
  NOT_AN_IMAGE: "That doesn't look like an image. Pick a JPG, PNG, or WEBP photo.",
  UNSUPPORTED_TYPE: 'Unsupported image type. Pick a JPG, PNG, or WEBP photo.',
  TOO_LARGE: 'That photo is too large to process safely. Pick a smaller photo.',
  CANVAS_BLOCKED:
    'Your browser’s protection against fingerprinting blocks pictures. Allow this site to use canvas data, then pick the photo again.',
  NOT_SIGNED_IN: 'Sign in to save your profile photo.',
  PROCESS_FAILED: "We couldn't prepare that photo. Try a different one.",
  BUCKET_MISSING: 'Profile photo could not be saved. Avatar storage is not configured yet — please try again later.',
  POLICY_MISSING: 'Profile photo could not be saved. Avatar storage permissions are not fully configured yet.',
  TOO_LARGE_AT_STORAGE: 'That image is still too large after compression. Pick a different photo and try again.',
  MIME_REJECTED: 'Unsupported image type. Use JPG, PNG, or WEBP.',
  NETWORK_FAILED: 'Could not reach the photo service. Check your connection and try again.',
  STORAGE_FAILED: 'Profile photo could not be saved. Please try again.',
  PROFILE_UPDATE_FAILED: "Your photo uploaded, but we couldn't save it to your profile. Please try again.",
  PHOTO_REJECTED: 'This photo is not allowed. Please choose another one.',
  DAILY_LIMIT: 'You have changed your photo too often today. Please try again tomorrow.',
}

/**
 * The types promise a text for each reason. The fallback covers a value that gets past them at run
 * time, which then reads like STORAGE_FAILED.
 */
export const avatarErrorMessage = (reason: AvatarFailureReason): string =>
  errorTexts[reason] ?? errorTexts.STORAGE_FAILED
