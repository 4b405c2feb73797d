import { beforeAll, expect, it } from 'vitest'
import { type Caller, openTestDatabase, type Row, type TestDatabase } from './testDatabase'

type Player = Extract<Caller, { kind: 'player' }>

let database: TestDatabase
let bob: Player
beforeAll(async () => {
  database = await openTestDatabase()
  bob = await database.newPlayer('bob')
})

const urlOf = ({ id }: Player, file: string) => `https://x.example/storage/v1/object/public/avatars/${id}/${file}`
const submit = (player: Player, url: string | null) =>
  database.sql(player, 'update profiles set avatar_url = $1 where auth_user_id = $2', [url, player.id])
const review = (status: string, id: unknown) =>
  database.sql({ kind: 'service' }, 'update photo_reviews set status = $1 where id = $2 returning id', [status, id])
const pendingReview = async ({ id }: Player) =>
  (await database.asOwner("select id, url from photo_reviews where user_id = $1 and status = 'pending'", [id]))[0]

/** Returns the photo that other players see in lists and in the profile, and the one that the player sees. */
async function shownPhotos(player: Player) {
  const [row] = await database.sql(bob, 'select avatar_url from profiles where auth_user_id = $1', [player.id])
  const profile = await database.call(bob, 'get_public_profile_v1', player.id)
  expect(profile.avatar_url).toBe(row?.avatar_url)
  const own = await database.call(player, 'get_my_profile_v1')
  return { others: row?.avatar_url, own: own.avatar_url }
}

it('shows a photo to others only after its approval, and to its owner before', async () => {
  const ann = await database.newPlayer('ann')
  await submit(ann, `${urlOf(ann, 'a.jpg')}?v=1`)
  expect(await shownPhotos(ann)).toEqual({ others: null, own: urlOf(ann, 'a.jpg') })
  await database.sql(ann, "update profiles set display_name = 'Anna' where auth_user_id = $1", [ann.id])
  await review('approved', (await pendingReview(ann))?.id)
  expect(await shownPhotos(ann)).toEqual({ others: urlOf(ann, 'a.jpg'), own: urlOf(ann, 'a.jpg') })

  await submit(ann, urlOf(ann, 'b.jpg'))
  expect((await shownPhotos(ann)).others).toBeNull()
  const earlier = await pendingReview(ann)
  await submit(ann, urlOf(ann, 'c.jpg'))
  expect(await review('approved', earlier?.id), 'a decision about a photo that was replaced').toEqual([])
  expect((await shownPhotos(ann)).others).toBeNull()

  await submit(ann, null)
  expect(await pendingReview(ann)).toBeUndefined()
  expect(await shownPhotos(ann)).toEqual({ others: null, own: null })
})

it('keeps a photo protected from changes after an insert that changes nothing', async () => {
  const ivy = await database.newPlayer('ivy')
  await submit(ivy, urlOf(ivy, 'a.jpg'))
  await review('approved', (await pendingReview(ivy))?.id)
  for (const url of [null, urlOf(ivy, 'b.jpg')]) {
    const insert = 'insert into profiles (auth_user_id, avatar_url) values ($1, $2) on conflict do nothing'
    await database.sql(ivy, insert, [ivy.id, url]).catch(() => {})
    const [row] = await database.asOwner('select file, status from photo_reviews where user_id = $1', [ivy.id])
    expect(row).toEqual({ file: `${ivy.id}/a.jpg`, status: 'approved' })
  }
})

it('never accepts a rejected photo again', async () => {
  const eve = await database.newPlayer('eve')
  const storeFile = (name: string, eTag: string): Promise<Row[]> =>
    database.asOwner(
      `insert into storage.objects (bucket_id, name, file_id, size, mime_type, cache_control, metadata)
      values ('avatars', $1, gen_random_uuid(), 1, 'image/jpeg', '', jsonb_build_object('eTag', $2::text))`,
      [`${eve.id}/${name}`, eTag],
    )
  for (const [name, eTag] of [
    ['bad.jpg', '1'],
    ['copy.jpg', '1'],
    ['good.jpg', '2'],
  ] as const)
    await storeFile(name, eTag)
  await submit(eve, urlOf(eve, 'bad.jpg'))
  await review('approved', (await pendingReview(eve))?.id)
  await database.asOwner("update photo_reviews set status = 'rejected' where user_id = $1", [eve.id])
  expect(await shownPhotos(eve)).toEqual({ others: null, own: null })

  const rejectedUrl = urlOf(eve, 'bad.jpg')
  const otherUrls = [`${rejectedUrl}?again`, rejectedUrl.replace('object', 'render/image'), urlOf(eve, 'copy.jpg')]
  for (const url of [rejectedUrl, ...otherUrls])
    await expect(submit(eve, url), url).rejects.toThrow('This photo was rejected.')
  await submit(eve, urlOf(eve, 'good.jpg'))
  expect((await shownPhotos(eve)).own).toBe(urlOf(eve, 'good.jpg'))
})
