// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { appInviteSharePayload, appInviteUrl, sanitizeShareDisplayName } from './appInvites'
import { telegramShareUrl, whatsappShareUrl } from './messengers'
import { shareWithFallback } from './shareWithFallback'
import { siblingAppPitch, siblingAppUrl } from './siblingApps'
import { privateTableJoinUrl, roomInviteSharePayload } from './tableInvites'

// Fixed origins make the expected links independent of the deployment's settings.
vi.mock('../product/hosts', () => ({
  PUBLIC_ORIGIN: 'https://cards.test',
  KESTANI_ORIGIN: 'https://29.test',
  KESTANI_HOSTS: ['29.test'],
  MAKER_ORIGIN: undefined,
}))
/**
 * Vitest moves `vi.mock` calls to the top of the file, so a mock used in a factory must be created
 * with `vi.hoisted`.
 */
const phoneShare = vi.hoisted(() => vi.fn())
vi.mock('@capacitor/share', () => ({ Share: { share: phoneShare } }))

const payload = { title: 'T', text: 'Come', url: 'https://cards.test/r/ABC123' }
const webShare = vi.fn()
const writeText = vi.fn()
/**
 * Sets the name as well as the message, since a cancellation is recognized by either.
 */
const failure = (name: string, message = '') => Object.assign(new Error(message), { name })

beforeEach(() => {
  // Each test starts as the phone app with all three ways of sharing available; tests for the
  // browser replace this stub.
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  vi.stubGlobal('navigator', { share: webShare, clipboard: { writeText } })
})
afterEach(() => {
  vi.unstubAllGlobals()
  // Also removes the rejections set by a test, which would otherwise make sharing fail in the next
  // one.
  vi.resetAllMocks()
})

test('each way of sharing is tried until one works', async () => {
  expect(await shareWithFallback(payload)).toBe('native-shared')
  expect(phoneShare).toHaveBeenCalledWith({ ...payload, dialogTitle: 'T' })
  // This rejection lasts for the rest of the test, so the later calls pass the phone's dialog and
  // reach the next method.
  phoneShare.mockRejectedValue(failure('Error', 'no activity'))
  expect(await shareWithFallback(payload)).toBe('web-shared')
  webShare.mockRejectedValue(failure('NotAllowedError'))
  expect(await shareWithFallback(payload)).toBe('copied')
  // Without a URL there is nothing to append, so "Come" is copied without a trailing space.
  await shareWithFallback({ ...payload, url: '' })
  expect(writeText.mock.calls).toEqual([['Come https://cards.test/r/ABC123'], ['Come']])
})

test('a link that is part of the text is not shared twice', async () => {
  const invite = roomInviteSharePayload('ABC123', 'P2', 'TeamB')
  await shareWithFallback(invite)
  const text = 'Join my Velmora 304 private table.\nRoom code: ABC123'
  // The dialog receives the text without its last line, because the link is passed separately as
  // `url`.
  expect(phoneShare).toHaveBeenCalledWith({ ...invite, text, dialogTitle: invite.title })
  phoneShare.mockRejectedValue(failure('Error'))
  webShare.mockRejectedValue(failure('NotAllowedError'))
  await shareWithFallback(invite)
  // The clipboard has no separate field for the link, so the original text, including the link, is
  // copied.
  expect(writeText).toHaveBeenCalledWith(`${text}\n${invite.url}`)
})

test.each(['velmora304', 'kestani29', 'zoze'] as const)('the link to %s is shared once', async (game) => {
  const url = siblingAppUrl(game)
  await shareWithFallback({ title: 'T', text: siblingAppPitch(game), url })
  // The text ending in "at" shows that the link was cut from its end and is passed only as `url`.
  expect(phoneShare).toHaveBeenCalledWith({
    title: 'T',
    text: expect.stringMatching(/ Play free at$/),
    url,
    dialogTitle: 'T',
  })
})

test('after the player closes the share dialog, no fallback is tried', async () => {
  phoneShare.mockRejectedValue(failure('Error', 'Share canceled'))
  // The name is just "Error" here, so the message has to reveal the cancellation.
  expect(await shareWithFallback(payload)).toBe('cancelled')
  // Without Capacitor the browser's dialog comes first. Its error has an empty message and is
  // recognized by the name "AbortError".
  vi.stubGlobal('Capacitor', undefined)
  webShare.mockRejectedValueOnce(failure('AbortError'))
  expect(await shareWithFallback(payload)).toBe('cancelled')
  expect(writeText).not.toHaveBeenCalled()
})

// Addresses on localhost lead nowhere on a friend's device, so the public origin replaces them.
// The phone app uses the public origin even when its page has another host.
test.each([
  ['http://localhost:3040/lobby', false, 'https://cards.test'],
  ['https://localhost/lobby', false, 'https://cards.test'],
  ['https://play.test/lobby', false, 'https://play.test'],
  ['https://play.test/lobby', true, 'https://cards.test'],
])('on %s (phone app: %s) shared links lead to %s', (address, phone, origin) => {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => phone })
  vi.stubGlobal('location', new URL(address))
  expect(privateTableJoinUrl('ABC123')).toBe(`${origin}/private-table?join=ABC123`)
  // The space is encoded in the link only; the room code in the text stays readable.
  expect(roomInviteSharePayload('A 1', 'P2', 'TeamB').text).toBe(
    `Join my Velmora 304 private table.\nRoom code: A 1\n${origin}/private-table?join=A%201`,
  )
})

// An expected value of undefined stands for the fallback name, through the default of the `shared`
// parameter. "MySession9" is refused because the forbidden words also match inside a longer word,
// in upper or lower case.
test.each([
  ['Nimal Perera', 'Nimal Perera'],
  ['  Nimal\t\n  Perera ', 'Nimal Perera'],
  ['n'.repeat(60), 'n'.repeat(40)],
  ['මාලා@home', undefined],
  ['id 0b2f6c1e-5a7d-4c3b-9e8f-112233445566', undefined],
  ['0123456789abcdef0123456789abcdef', undefined],
  ['MySession9', undefined],
  ['api key', undefined],
  ['user: mala', undefined],
  [' \u0007 ', undefined],
  [42, undefined],
])('the name %j is shared as %j', (name, shared = 'Velmora 304 player') => {
  expect(sanitizeShareDisplayName(name)).toBe(shared)
})

test('an invitation contains the name and the code only if they are valid', () => {
  const origin = 'https://cards.test'
  // The fallback name counts as no name and the code contains the excluded letter O, so no
  // parameters remain and the origin is returned without "/?".
  expect(appInviteUrl(origin, 'Velmora 304 player', 'ABCDEFGO')).toBe(origin)
  expect(appInviteSharePayload('Mala & Co', origin, ' abcd2345 ')).toEqual({
    title: 'Velmora 304',
    text: "Join me on Velmora 304 — create an account, and we'll BOTH get 2,000 Velmora Coins.\nAdd me: Mala & Co\nhttps://cards.test/?from=Mala%20%26%20Co&ref=ABCD2345",
    url: 'https://cards.test/?from=Mala%20%26%20Co&ref=ABCD2345',
  })
  // The coins are promised only with a valid code; otherwise the text invites to a private table.
  expect(appInviteSharePayload('Mala', origin, 'ABCDEFGO').text).toContain("let's play a private table")
})

// Table links follow the current host, while `appInviteUrl` without an origin uses the front
// page's origin.
test('on the host of 29, table links stay on that host, and links to the landing page of 304 lead to the main site', () => {
  vi.stubGlobal('Capacitor', undefined)
  vi.stubGlobal('location', new URL('https://29.test/friends'))
  expect(privateTableJoinUrl('ABC123')).toBe('https://29.test/private-table?join=ABC123')
  expect(appInviteUrl(undefined, 'Mala')).toBe('https://cards.test/?from=Mala')
})

test('half a surrogate pair in a name does not break the link', () => {
  // The name has 41 characters, and the limit of 40 keeps the first emoji whole. Counting UTF-16
  // units instead would cut that emoji in half.
  expect(appInviteUrl('', `${'n'.repeat(39)}😀😀`)).toBe(`/?from=${'n'.repeat(39)}%F0%9F%98%80`)
  // `encodeURIComponent` throws on a lone surrogate, so the replacement character U+FFFD is
  // expected in its place, encoded as EF BF BD.
  expect(whatsappShareUrl('a\ud83d')).toBe('https://wa.me/?text=a%EF%BF%BD')
})

test('links to the other games and to messengers', () => {
  expect(siblingAppUrl('kestani29')).toBe('https://29.test/')
  expect(siblingAppPitch()).toMatch(/^Try Velmora 304 — .+\. Play free at https:\/\/cards\.test$/)
  expect(siblingAppPitch('zoze')).toMatch(/ Play free at https:\/\/cards\.test\/zoze$/)
  expect(telegramShareUrl('https://a.test/?b=1', 'a b')).toBe(
    'https://t.me/share/url?url=https%3A%2F%2Fa.test%2F%3Fb%3D1&text=a%20b',
  )
  const pitch = telegramShareUrl(siblingAppUrl('kestani29'), siblingAppPitch('kestani29'))
  // The link may occur only in the `url` parameter; a second match would mean that it was left in
  // the text.
  expect(pitch.match(/29\.test/g), 'the link of an invitation, once').toHaveLength(1)
  // Once the link is gone, "Play free at" would end in mid-sentence, so it becomes "Play free."
  expect(pitch).toMatch(/Play%20free\.$/)
})
