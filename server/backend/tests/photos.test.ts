/*
 * Checks the path of a profile photo from its submission through review to the deletion of its
 * files. A changed avatar_url creates a review, an approval needs a copy in storage, and other
 * players see the URL of that copy. The database is opened once and not emptied between tests, so
 * each test creates players of its own; bob serves as the onlooker.
 */
import { beforeAll, expect, it } from 'vitest'
import { type Caller, openTestDatabase, type TestDatabase } from './testDatabase'

type Player = Extract<Caller, { kind: 'player' }>

let database: TestDatabase
let bob: Player
beforeAll(async () => {
  database = await openTestDatabase()
  bob = await database.newPlayer('bob')
})

const urlOf = ({ id }: Player, file: string) => `https://x.example/storage/v1/object/public/avatars/${id}/${file}`
/**
 * Writes the profile with the player's own rights, so the rules of the database apply as they do
 * to a client.
 */
const submit = (player: Player, url: string | null) =>
  database.sql(player, 'update profiles set avatar_url = $1 where auth_user_id = $2', [url, player.id])
const reviewsOf = ({ id }: Player) =>
  database.asOwner('select id, url, file, approved_file, status from photo_reviews where user_id = $1', [id])
const pendingReview = async (player: Player) => (await reviewsOf(player)).find(({ status }) => status === 'pending')

/**
 * The eTag stands for the content of a file: two names with the same eTag count as the same
 * picture. The age is subtracted from the database's own clock.
 */
const storeFile = (name: unknown, eTag: string, ageHours = 0) =>
  database.asOwner(
    `insert into storage.objects (bucket_id, name, file_id, size, mime_type, cache_control, metadata, created_at)
    values ('avatars', $1, gen_random_uuid(), 1, 'image/jpeg', '', jsonb_build_object('eTag', $2::text),
      app_now() - $3 * interval '1 hour')`,
    [name, eTag, ageHours],
  )

/** Approves a photo like avatar_moderate_v1, and returns the URL that other players now see. */
async function approve(player: Player, eTag = 'good') {
  // The name for the copy is already in the pending review. The file must be stored under it
  // before the status changes, or the approval fails.
  const photo = await pendingReview(player)
  await storeFile(photo?.approved_file, eTag)
  await setStatus('approved', photo?.id)
  return String(photo?.url).replace(String(photo?.file), String(photo?.approved_file))
}
/**
 * Returns the changed rows, so an empty list means that the decision had no effect.
 */
const setStatus = (status: string, id: unknown) =>
  database.sql({ kind: 'service' }, 'update photo_reviews set status = $1 where id = $2 returning id', [status, id])

/** Returns the photo that other players see in lists and in the profile, and the one that the player sees. */
async function shownPhotos(player: Player) {
  const [row] = await database.sql(bob, 'select avatar_url from profiles where auth_user_id = $1', [player.id])
  const profile = await database.call(bob, 'get_public_profile_v1', player.id)
  // Lists read the table and the profile page calls a procedure; both ways must show the same
  // photo.
  expect(profile.avatar_url).toBe(row?.avatar_url)
  const own = await database.call(player, 'get_my_profile_v1')
  return { others: row?.avatar_url, own: own.avatar_url }
}

it('shows a photo to others only after its approval, and to its owner before', async () => {
  const ann = await database.newPlayer('ann')
  await submit(ann, `${urlOf(ann, 'a.jpg')}?v=1`)
  // The owner sees the submitted photo at once, without the query that was sent with it.
  expect(await shownPhotos(ann)).toEqual({ others: null, own: urlOf(ann, 'a.jpg') })
  // Another change to the profile must leave the pending review alone.
  await database.sql(ann, "update profiles set display_name = 'Anna' where auth_user_id = $1", [ann.id])
  const approvedUrl = await approve(ann)
  expect(approvedUrl).toContain(`/avatars/${ann.id}/approved/`)
  // A client may send back either URL when it saves the profile. The first round submits the
  // approved one, and the check in the second round shows that this did not start a new review.
  for (const url of [approvedUrl, urlOf(ann, 'a.jpg')]) {
    expect(await shownPhotos(ann)).toEqual({ others: approvedUrl, own: urlOf(ann, 'a.jpg') })
    await submit(ann, url)
  }

  await submit(ann, urlOf(ann, 'b.jpg'))
  // A new submission hides the old approved photo from others as well, until there is a new
  // decision.
  expect((await shownPhotos(ann)).others).toBeNull()
  const earlier = await pendingReview(ann)
  await submit(ann, urlOf(ann, 'c.jpg'))
  // Once c.jpg has replaced b.jpg, a late approval of b.jpg must change no row, or others would
  // see a photo that the player has taken back.
  expect(await setStatus('approved', earlier?.id), 'a decision about a photo that was replaced').toEqual([])
  expect((await shownPhotos(ann)).others).toBeNull()

  await submit(ann, null)
  expect(await pendingReview(ann)).toBeUndefined()
  expect(await shownPhotos(ann)).toEqual({ others: null, own: null })
})

it('keeps an approved photo after an insert that changes nothing', async () => {
  const ivy = await database.newPlayer('ivy')
  await submit(ivy, urlOf(ivy, 'a.jpg'))
  await approve(ivy)
  for (const url of [null, urlOf(ivy, 'b.jpg')]) {
    const insert = 'insert into profiles (auth_user_id, avatar_url) values ($1, $2) on conflict do nothing'
    // An error is ignored on purpose: whether the insert is refused or does nothing, what counts
    // is that the one approved review is still there.
    await database.sql(ivy, insert, [ivy.id, url]).catch(() => {})
    expect(await reviewsOf(ivy)).toMatchObject([{ file: `${ivy.id}/a.jpg`, status: 'approved' }])
  }
})

it('shows others a copy that the player can never write', async () => {
  const max = await database.newPlayer('max')
  await submit(max, urlOf(max, 'a.jpg'))
  const photo = await pendingReview(max)
  const write = (text: string, name: unknown) => database.sql(max, text, [name])
  const upload = `insert into storage.objects (bucket_id, name, file_id, size, mime_type, cache_control)
    values ('avatars', $1, gen_random_uuid(), 1, 'image/jpeg', '') returning id`
  // Approving before the copy exists would show others a URL without a file.
  await expect(setStatus('approved', photo?.id), 'without a copy').rejects.toThrow('before you approve')
  await expect(write(upload, photo?.approved_file)).rejects.toThrow('row-level security')
  await approve(max)
  await write(upload, `${max.id}/bad.jpg`)
  const move = `update storage.objects set name = $1 where name = '${max.id}/bad.jpg'`
  // Row-level security hides rows from an update without an error, so this attempt returns an
  // empty list, while an insert or a rename to a forbidden name throws.
  const replace = 'update storage.objects set file_id = gen_random_uuid() where name = $1 returning id'
  // The second round runs after the player has removed the photo, when the copy is no longer shown
  // but must still be out of reach.
  for (const isReplaced of [false, true]) {
    if (isReplaced) await submit(max, null)
    expect(await write(replace, photo?.approved_file)).toEqual([])
    await expect(write(upload, photo?.approved_file)).rejects.toThrow('row-level security')
    await expect(write(move, photo?.approved_file)).rejects.toThrow('row-level security')
  }
})

it('never accepts a rejected photo again', async () => {
  const eve = await database.newPlayer('eve')
  // The first two files share eTag 1, so copy.jpg is the rejected picture under another name.
  for (const [name, eTag] of [
    ['bad.jpg', '1'],
    ['copy.jpg', '1'],
    ['good.jpg', '2'],
  ] as const)
    await storeFile(`${eve.id}/${name}`, eTag)
  await submit(eve, urlOf(eve, 'bad.jpg'))
  await approve(eve, '1')
  await database.asOwner("update photo_reviews set status = 'rejected' where user_id = $1", [eve.id])
  expect(await shownPhotos(eve)).toEqual({ others: null, own: null })

  const rejectedUrl = urlOf(eve, 'bad.jpg')
  // Three ways around a comparison of plain URLs: an added query, another path to the same file,
  // and the same content in another file.
  const otherUrls = [`${rejectedUrl}?again`, rejectedUrl.replace('object', 'render/image'), urlOf(eve, 'copy.jpg')]
  for (const url of [rejectedUrl, ...otherUrls])
    await expect(submit(eve, url), url).rejects.toThrow('This photo was rejected.')
  await submit(eve, urlOf(eve, 'good.jpg'))
  expect((await shownPhotos(eve)).own).toBe(urlOf(eve, 'good.jpg'))
  // The file was changed between its submission and its review.
  await approve(eve, '1')
  // The stored copy had the eTag of the rejected picture, so the approval of good.jpg must not
  // show it to anyone.
  expect(await shownPhotos(eve)).toEqual({ others: null, own: null })
})

it('checks 30 photos a day for each player, and keeps the present photo after that', async () => {
  const [lee, kim] = [await database.newPlayer('lee'), await database.newPlayer('kim')]
  for (let n = 1; n <= 30; n += 1) await submit(lee, urlOf(lee, `${n}.jpg`))
  // Removing the photo still works after the thirtieth submission.
  await submit(lee, null)
  await expect(submit(lee, urlOf(lee, '31.jpg'))).rejects.toThrow('30 photos a day')
  await submit(kim, urlOf(kim, '1.jpg'))
  // Ages the submissions instead of moving the clock; a day later, lee may submit again.
  await database.asOwner("update private.photo_submissions set submitted_at = submitted_at - interval '1 day'")
  await submit(lee, urlOf(lee, '32.jpg'))
  expect(await pendingReview(lee)).toMatchObject({ file: `${lee.id}/32.jpg` })
})

it('finds the files that nobody needs until the file service has deleted them', async () => {
  const tom = await database.newPlayer('tom')
  const zoe = await database.newPlayer('zoe')
  const unneeded = async (playerId?: string) => {
    const rows = await database.sql({ kind: 'service' }, 'select server_unneeded_photos_v1($1) as name', [playerId])
    // Other tests leave files in the same database, so the answer is reduced to those of tom and
    // zoe.
    return rows.map(({ name }) => String(name)).filter((name) => name.startsWith(tom.id) || name.startsWith(zoe.id))
  }
  // None of these is submitted yet. A fresh upload like b.jpg may still be on its way into a
  // profile and is spared, while old.jpg is 25 hours old and counts as left over.
  for (const name of ['a.jpg', 'b.jpg', 'old.jpg'])
    await storeFile(`${tom.id}/${name}`, name, name === 'old.jpg' ? 25 : 0)
  await storeFile(`${zoe.id}/z.jpg`, 'z')
  await submit(tom, urlOf(tom, 'a.jpg'))
  await approve(tom)
  expect(await unneeded()).toEqual([`${tom.id}/old.jpg`])
  await storeFile(`${zoe.id}/y.jpg`, 'y')
  for (const name of ['y.jpg', 'z.jpg']) await submit(zoe, urlOf(zoe, name))
  // A replaced photo is listed at once, although y.jpg was stored just now.
  expect(await unneeded(), 'a replaced photo').toEqual([`${tom.id}/old.jpg`, `${zoe.id}/y.jpg`])
  expect(await unneeded(tom.id), 'only of one player').toEqual([`${tom.id}/old.jpg`])

  const [{ approved_file } = {}] = await reviewsOf(tom)
  await database.asOwner("update photo_reviews set status = 'rejected' where user_id = $1", [tom.id])
  const unneededFiles = [`${tom.id}/a.jpg`, approved_file, `${tom.id}/old.jpg`, `${zoe.id}/y.jpg`]
  // After the rejection, both the submitted file and its approved copy are unneeded.
  expect((await unneeded()).sort()).toEqual(unneededFiles.sort())
  await database.asOwner('delete from auth.users where id = any ($1)', [[tom.id, zoe.id]])
  // Without the accounts, all files are left over, even fresh ones: a.jpg, b.jpg, old.jpg and the
  // copy of tom, and y.jpg and z.jpg of zoe.
  expect(await unneeded()).toHaveLength(6)
  expect(await unneeded(zoe.id)).toHaveLength(2)
})
