import { expect, test } from 'vitest'
import { MIN_PASSWORD } from '../../../server/backend/auth/passwords'
import { authUserLabel, avatarUrlFromAuthUser, nameFields, publicNameOf, resolveDisplayName } from './authUser'
import { type AuthErrorMode, friendlyAuthError, MIN_PASSWORD_LENGTH } from './friendlyAuthError'
import { getOAuthProviders } from './oauthProviders'

test.each<[string | null, AuthErrorMode, string]>([
  ['INVALID LOGIN CREDENTIALS', 'signin', 'Email or password is incorrect. Please try again.'],
  [
    'Password should be at least 8 characters',
    'signup',
    'Your password is too short. Please use at least 8 characters.',
  ],
  [
    'Password cannot be longer than 72 characters',
    'new-password',
    'Your password is too long. Please use at most 72 characters. A Sinhala or Tamil letter counts as 3 or more.',
  ],
  [
    'Password is known to be weak and easy to guess, please choose a different one.',
    'signup',
    'Many people use this password, so it is easy to guess. Please choose another one.',
  ],
  [
    'Password should contain at least one character of each: abc, 0123456789.',
    'signup',
    'Your password is too simple. Please mix small and capital letters, digits and symbols.',
  ],
  ['User already registered', 'signup', 'An account with this email already exists. Try signing in instead.'],
  [
    'Unable to validate email address: invalid format',
    'signup',
    "That doesn't look like an email address. Please check it.",
  ],
  ['Request rate limit reached', 'reset', 'Too many attempts. Please wait a moment and try again.'],
  ['email rate limit exceeded', 'signup', 'Too many attempts. Please wait: it can take up to an hour.'],
  [
    'For security purposes, you can only request this after 42 seconds.',
    'reset',
    'Too many attempts. Please wait a moment and try again.',
  ],
  ['TypeError: Failed to fetch', 'oauth', 'Connection problem. Check your internet and try again.'],
  ['relation "auth.users" is broken', 'reset', "We couldn't send the reset email. Please try again."],
  [null, 'signin', 'Sign-in failed. Please try again.'],
])('the error "%s" in the mode %s', (raw, mode, text) => expect(friendlyAuthError(raw, mode)).toBe(text))

test.each([
  [{ id: '1', user_metadata: { name: ' ', full_name: '  Asha Rao ' }, email: 'x@y.z' }, 'Asha Rao'],
  [{ id: '1', user_metadata: { ...nameFields('Asha'), name: 'Name at the provider' } }, 'Asha'],
  [{ id: '1', email: 'river-stone.x@example.com' }, 'River'],
  [{ id: '1', email: '_ann@example.com' }, 'Guest 0001'],
  [null, 'Guest 0001'],
])('the name of the user %j', (user, name) => expect(resolveDisplayName(user, 'Guest 0001')).toBe(name))

test.each([
  [{ name: 'Asha Rao' }, 'Guest 0001'],
  [{ name: 'Asha Rao', interim_name: 'Guest 0042' }, 'Guest 0042'],
  [{ name: 'Asha Rao', interim_name: 'Guest 0042', chosen_name: 'Queen' }, 'Queen'],
])('with %j, other players see "%s"', (user_metadata, name) => {
  expect(publicNameOf({ id: '1', email: 'asha@example.com', user_metadata }, 'Guest 0001')).toBe(name)
})

test('a player without a name gets a default name', () => {
  expect(resolveDisplayName(null)).toBe('Player')
  expect(authUserLabel({ id: '1', email: ' a@b.c ' }, 'Ann')).toBe('a@b.c')
  expect(authUserLabel(null, ' ')).toBe('Player')
})

test('a provider’s photo is used only with https, from any of the metadata fields', () => {
  const identities = [{ identity_data: { picture: ' HTTPS://pictures.example/a.png ' } }]
  const user_metadata = { avatar_url: 'http://a.example/a.png', picture: 'data:image/png;base64,AAAA', image: 7 }
  expect(avatarUrlFromAuthUser({ id: '1', user_metadata, identities })).toBe('HTTPS://pictures.example/a.png')
  expect(avatarUrlFromAuthUser({ id: '1', user_metadata })).toBeNull()
  const longUrlData = { avatar_url: `https://a.example/${'a'.repeat(2048)}` }
  expect(avatarUrlFromAuthUser({ id: '1', user_metadata: longUrlData })).toBeNull()
})

test('a provider is enabled only if its setting is "true"', () => {
  const { google, facebook, anyEnabled } = getOAuthProviders({ VITE_OAUTH_GOOGLE: ' TRUE ', VITE_OAUTH_FACEBOOK: '1' })
  expect([google.enabled, facebook.enabled, anyEnabled]).toEqual([true, false, true])
})

test('forms and backend have the same minimum password length', () => expect(MIN_PASSWORD_LENGTH).toBe(MIN_PASSWORD))
