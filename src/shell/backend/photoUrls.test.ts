// @vitest-environment happy-dom
import * as v from 'valibot'
import { afterEach, expect, test, vi } from 'vitest'
import { photoColumn, resolvePhotoUrl, storablePhotoUrl } from './photoUrls'

afterEach(() => vi.unstubAllEnvs())

const PATH = '/storage/v1/object/public/avatars/ana/a.jpg'

test('the pages of a local backend store photos without an address, and load all of them from their own', () => {
  vi.stubEnv('VITE_LOCAL_BACKEND', '1')
  const ownUrl = `${window.location.origin}/backend${PATH}`
  const storedUrl = storablePhotoUrl(ownUrl)
  expect(storedUrl).toBe(`/backend${PATH}`)
  for (const url of [storedUrl, `http://localhost:3040/backend${PATH}`]) expect(resolvePhotoUrl(url)).toBe(ownUrl)
})

test('photos of a hosted backend are stored with its address, and follow it to a new one', () => {
  vi.stubEnv('VITE_LOCAL_BACKEND', '')
  vi.stubEnv('VITE_BACKEND_URL', 'https://cards.test')
  vi.stubEnv('VITE_BACKEND_ANON_KEY', 'key')
  const ownUrl = `https://cards.test${PATH}`
  expect(storablePhotoUrl(ownUrl)).toBe(ownUrl)
  const column = [`https://earlier.test${PATH}`, 'https://photos.test/ana.jpg', null, 7]
  expect(v.parse(v.array(photoColumn), column)).toEqual([ownUrl, 'https://photos.test/ana.jpg', null, null])
})
