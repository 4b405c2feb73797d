import { afterEach, expect, test, vi } from 'vitest'
import { createSupabaseBrowserClient } from './backendClient'
import { fetchConfirmedUser } from './fetchConfirmedUser'

afterEach(() => vi.unstubAllGlobals())

test('the request for the user does not block other requests', async () => {
  let answerUser = (_: Response) => {}
  const slow = new Promise<Response>((resolve) => {
    answerUser = resolve
  })
  const ann = { id: 'ann' }
  const answers = [Response.json(ann), slow]
  vi.stubGlobal('fetch', async (request: RequestInfo | URL) =>
    String(request).includes('/user') ? answers.shift() : Response.json([{ id: 1 }]),
  )
  const client = createSupabaseBrowserClient({ url: 'https://cards.test', publishableKey: 'key' })
  const exp = Math.floor(Date.now() / 1000) + 3600
  const access_token = `e30.${btoa(JSON.stringify({ sub: 'ann', exp }))}.c2ln`
  await client.auth.setSession({ access_token, refresh_token: 'r1' })

  const question = fetchConfirmedUser(client)
  await vi.waitFor(() => expect(answers).toEqual([]))
  expect((await client.from('friends').select()).data).toEqual([{ id: 1 }])
  answerUser(Response.json(ann))
  expect(await question).toMatchObject({ user: ann, error: null })
  await client.auth.stopAutoRefresh()
})
