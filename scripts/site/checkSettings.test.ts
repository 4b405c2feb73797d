import { expect, test } from 'vitest'
import { findMissingSettings, findWrongSettings } from './checkSettings'
import { siteOrigin } from './siteOrigin'

const URL = 'https://abc.supabase.co'
const KEY = 'sb_publishable_0123456789'
const tokenWith = (role: string) => `e30.${Buffer.from(JSON.stringify({ role })).toString('base64url')}.c2ln`
const hosted = { VITE_BACKEND_URL: URL, VITE_BACKEND_PUBLISHABLE_KEY: KEY }

test.each([
  ['no backend', { VITE_BACKEND_URL: '', VITE_MAIN_HOST: '' }],
  ['a hosted backend', { ...hosted, VITE_MAIN_HOST: ' Cards.example ', VITE_SERVER_ADDRESS: '203.0.113.7' }],
  ['spaces and a slash at the end', { ...hosted, VITE_BACKEND_URL: ` ${URL}/ ` }],
  ['a backend behind a path', { ...hosted, VITE_BACKEND_URL: 'https://cards.example:8443/backend' }],
  ['an older type of key', { VITE_BACKEND_URL: URL, VITE_BACKEND_ANON_KEY: tokenWith('anon') }],
  ['the local backend', { VITE_LOCAL_BACKEND: '1', VITE_BACKEND_URL: 'http://localhost:3040/backend' }],
])('a build accepts %s', (_, settings) => {
  expect(findWrongSettings(settings)).toEqual([])
})

test.each<[string, Record<string, string>, RegExp]>([
  ['no key', { VITE_BACKEND_URL: URL }, /^VITE_BACKEND_PUBLISHABLE_KEY .* is not set/],
  ['a key without a URL', { VITE_BACKEND_PUBLISHABLE_KEY: KEY }, /^VITE_BACKEND_URL is not set/],
  ['no https', { ...hosted, VITE_BACKEND_URL: 'abc.supabase.co' }, /^VITE_BACKEND_URL must start with "https/],
  [
    'the URL of a service',
    { ...hosted, VITE_BACKEND_URL: `${URL}/rest/v1/` },
    /to https:\/\/abc\.supabase\.co, without/,
  ],
  ['the dashboard', { ...hosted, VITE_BACKEND_URL: 'https://supabase.com/dashboard/project/abc' }, /of your project/],
  ['quotes', { ...hosted, VITE_BACKEND_PUBLISHABLE_KEY: `"${KEY}"` }, /^VITE_BACKEND_PUBLISHABLE_KEY .* quotes/],
  ['the key of the guide', { ...hosted, VITE_BACKEND_PUBLISHABLE_KEY: 'sb_publishable_…' }, /Copy the whole key/],
  ['an empty key', { ...hosted, VITE_BACKEND_PUBLISHABLE_KEY: '', VITE_BACKEND_ANON_KEY: 'a.b.c' }, /Remove the empty/],
  ['a URL as the host', { VITE_MAIN_HOST: 'https://cards.example/' }, /^VITE_MAIN_HOST has to be a host name only/],
])('a build with %s says what to change', (_, settings, sentence) => {
  expect(findWrongSettings(settings)).toEqual([expect.stringMatching(sentence)])
})

const site = { VITE_MAIN_HOST: ' cards.example ', VITE_SUPPORT_MAIL: 'help@cards.example' }
test.each<[string, Record<string, string>, RegExp[]]>([
  ['a hosted backend', hosted, [/VITE_MAIN_HOST\.$/, /VITE_SUPPORT_MAIL\.$/]],
  ['a hosted backend and a blank host', { ...hosted, ...site, VITE_MAIN_HOST: ' ' }, [/VITE_MAIN_HOST\.$/]],
  ['a hosted backend and a web site', { ...hosted, ...site }, []],
  ['no backend', {}, [/VITE_BACKEND_URL/]],
  ['the local backend', { VITE_LOCAL_BACKEND: '1' }, []],
])('a build with %s names the settings that are missing', (_, settings, sentences) => {
  expect(findMissingSettings(settings)).toEqual(sentences.map((sentence) => expect.stringMatching(sentence)))
})

test('links of the web site contain no blanks', () => {
  expect(siteOrigin(site)).toBe('https://cards.example')
})

test.each([
  { ...hosted, VITE_BACKEND_PUBLISHABLE_KEY: 'sb_secret_0123456789' },
  // The pages contain also the settings that they do not use.
  { ...hosted, VITE_BACKEND_ANON_KEY: tokenWith('service_role') },
  { VITE_LOCAL_BACKEND: '1', VITE_SERVICE_KEY: '"sb_secret_0123456789"' },
  { VITE_DATABASE_URL: 'postgres://user:0123456789@host/postgres' },
])('a build never publishes or prints a secret: %j', (settings) => {
  const [sentence, ...others] = findWrongSettings(settings)
  expect(sentence).toMatch(/^VITE_\w+ contains a secret/)
  expect(sentence).not.toMatch(/0123456789|e30/)
  expect(others).toEqual([])
})
