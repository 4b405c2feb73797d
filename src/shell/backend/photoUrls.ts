import * as v from 'valibot'
import { resolveBackendConfig } from './backendConfig'

const PHOTO_FOLDER = '/storage/v1/object/public/avatars/'

/**
 * Returns the URL under which this page can load a player's photo. The stored URL may contain an address of the backend
 * that only works on the uploader's device, such as `localhost`, or one that the backend had earlier.
 */
export function resolvePhotoUrl(storedUrl: string): string {
  const start = storedUrl.indexOf(PHOTO_FOLDER)
  return start === -1 ? storedUrl : resolveBackendConfig().url + storedUrl.slice(start)
}

/** Schema for columns with the URL of a player's photo. Players without a photo have null. */
export const photoColumn = v.fallback(v.nullable(v.pipe(v.string(), v.transform(resolvePhotoUrl))), null)

/**
 * Returns the URL of a new photo as it is stored. Players can reach a local backend under several addresses, and it does
 * not know all of them, such as names that a router assigns. Its photos are therefore stored without the address.
 */
export function storablePhotoUrl(publicUrl: string): string {
  return import.meta.env.VITE_LOCAL_BACKEND === '1' ? new URL(publicUrl).pathname : publicUrl
}
