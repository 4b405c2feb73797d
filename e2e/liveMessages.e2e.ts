/*
 * Drives the backend's client library directly from two isolated browser contexts, without any
 * page of the application. One long test covers three kinds of live messages in turn: a private
 * broadcast sent through a database function, presence on a shared channel, and row changes after
 * a photo upload. Each page keeps its client and whatever it receives in globals of its window,
 * because separate evaluate calls share nothing else, and the test polls these globals from
 * outside. The order matters: Bob must be subscribed before Ann sends, and his page is closed
 * before the photo part, which needs only Ann's.
 */
import { type Browser, expect, type Page } from '@playwright/test'
import type { createClient, SupabaseClient } from '@supabase/supabase-js'
import { test } from './test'

declare global {
  interface Window {
    supabase: { createClient: typeof createClient }
    client: SupabaseClient
    receivedUrls: unknown[]
    onlineIds: string[]
  }
}

/** Opens a separate browser, loads the backend's client library from its npm package, and signs up a new player. */
async function openPlayer(browser: Browser, name: string): Promise<{ page: Page; id: string }> {
  const page = await (await browser.newContext()).newPage()
  // Any file of the server would do: it gives the page the origin from which the backend's URL is
  // built below.
  await page.goto('/build-info.json')
  await page.addScriptTag({ path: 'node_modules/@supabase/supabase-js/dist/umd/supabase.js' })
  const email = `${name}.${Date.now()}@example.com`
  const id = await page.evaluate(async (email) => {
    window.receivedUrls = []
    window.client = window.supabase.createClient(`${location.origin}/backend`, 'local', { auth: { flowType: 'pkce' } })
    const { data } = await window.client.auth.signUp({ email, password: 'long enough' })
    return data.user?.id ?? ''
  }, email)
  // A failed sign-up returns no user, so it fails here and not in a later step that uses the id.
  expect(id).not.toBe('')
  return { page, id }
}

test('two browsers exchange an invitation, see each other online, and are notified of a new photo and its review', async ({
  browser,
}) => {
  const ann = await openPlayer(browser, 'ann')
  const bob = await openPlayer(browser, 'bob')

  const subscriptionStatus = await bob.page.evaluate(async (id) => {
    const inviteChannel = window.client.channel(`v304-inv-${id}`, { config: { private: true } })
    inviteChannel.on('broadcast', { event: 'invite' }, (message) => window.receivedUrls.push(message.payload))
    // The first status settles the promise, whether it is success or an error, so the expectation
    // below reports what went wrong.
    return new Promise((resolve) => inviteChannel.subscribe(resolve))
  }, bob.id)
  expect(subscriptionStatus).toBe('SUBSCRIBED')
  const sendResult = await ann.page.evaluate(async (p_to_user_id) => {
    const invite = { p_to_user_id, p_event: 'invite', p_payload: { roomCode: 'ABCDEF' } }
    return (await window.client.rpc('send_invite_message_v1', invite)).data
  }, bob.id)
  expect(sendResult).toEqual({ ok: true })
  await expect
    .poll(() => bob.page.evaluate(() => window.receivedUrls))
    .toEqual([{ roomCode: 'ABCDEF', sender_id: ann.id }])

  for (const { page, id } of [ann, bob]) {
    await page.evaluate(async (key) => {
      // With the player's id as the key, the keys of the presence state are the ids of the players
      // online.
      const channel = window.client.channel('velmora-presence-v1', { config: { private: true, presence: { key } } })
      channel.on('presence', { event: 'sync' }, () => {
        window.onlineIds = Object.keys(channel.presenceState())
      })
      await new Promise((resolve) => channel.subscribe(resolve))
      await channel.track({ status: 'online' })
    }, id)
  }
  // Players of other tests are online, too, so only Ann and Bob are checked.
  const onlineStates = () =>
    ann.page.evaluate((ids) => ids.map((id) => window.onlineIds?.includes(id)), [ann.id, bob.id])
  await expect.poll(onlineStates).toEqual([true, true])
  await bob.page.close()
  await expect.poll(onlineStates).toEqual([true, false])

  await ann.page.evaluate(async (id) => {
    const { client } = window
    window.receivedUrls = []
    const changes = { event: 'UPDATE', schema: 'public', table: 'profiles', filter: `auth_user_id=eq.${id}` } as const
    const channel = client.channel(`profile-avatars:${id.slice(0, 8)}`)
    channel.on('postgres_changes', changes, (change) => window.receivedUrls.push(change.new.avatar_url))
    // Row changes arrive only after the system message that follows the subscription.
    await new Promise((resolve) => channel.on('system', {}, resolve).subscribe())
    const photos = client.storage.from('avatars')
    const path = `${id}/avatar-1700000000000-0a1b2c3d.jpg`
    await photos.upload(path, new Blob(['photo'], { type: 'image/jpeg' }), { upsert: true, cacheControl: '3600' })
    const avatar_url = photos.getPublicUrl(path).data.publicUrl
    await client.from('profiles').update({ avatar_url }).eq('auth_user_id', id).select('id')
    await client.functions.invoke('avatar_moderate_v1', { body: { authUserId: id } })
  }, ann.id)
  // The page is notified twice: when the new photo is saved, and when it is approved.
  const approvedUrl = expect.stringContaining(`/avatars/${ann.id}/approved/`)
  const receivedUrls = () => ann.page.evaluate(() => window.receivedUrls)
  // The first value is null although the update wrote a URL: a photo has no visible address until
  // it is approved.
  await expect.poll(receivedUrls).toEqual([null, approvedUrl])
  expect(await (await ann.page.request.get(String((await receivedUrls())[1]))).text()).toBe('photo')
})
