/**
 * Deletes a player's account and everything that belongs to it. The server has to be running.
 *   npm run delete-account someone@example.com
 *   npm run delete-account +94771234567
 */
import { requestAsService, runCommand } from './serviceBackend'

const [contact] = process.argv.slice(2)

runCommand(async () => {
  if (!contact) throw new Error('usage: npm run delete-account <e-mail or phone number>')
  const account = await requestAsService('POST', 'rest/v1/rpc/server_find_account_v1', { p_contact: contact })
  if (!account) throw new Error(`There is no account of ${contact}.`)
  const { user_id, photos } = account
  await deletePhotos(photos)
  await requestAsService('POST', 'rest/v1/rpc/server_delete_account_v1', { p_user_id: user_id })
  // The player may have uploaded another photo in the meantime.
  await deletePhotos(await requestAsService('POST', 'rest/v1/rpc/server_unneeded_photos_v1', {}))
  return `The account of ${contact} is deleted.`
})

/** Deletes photos through the file service. The database alone could only delete their entries, but not the files. */
async function deletePhotos(names: string[]) {
  if (names.length > 0) await requestAsService('DELETE', 'storage/v1/object/avatars', { prefixes: names })
}
