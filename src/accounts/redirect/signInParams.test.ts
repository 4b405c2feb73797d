import { expect, test } from 'vitest'
import { parseSignInParams } from './signInParams'

const TOKEN = 'token_hash=0123456789&type=signup'

test.each([
  ['eva%2Bcards%40example.com', 'eva+cards@example.com'],
  // A mail program has decoded the plus sign.
  ['eva+cards@example.com', 'eva+cards@example.com'],
  ["o'neil_1@sub.example.com", "o'neil_1@sub.example.com"],
  ['Your account is locked. Call 555-0100@example.com', ''],
  ['Your%2Baccount%2Bis%2Blocked@example.com', ''],
  ['www.example.com/coins?now@example.com', ''],
  [`eva@${'your.account.is.locked.'.repeat(4)}example.com`, ''],
  ['Locked:%C2%A0call%C2%A0555@example.com', ''],
  // A mail program has cut off the URL.
  ['eva@exam', ''],
])('the page of a link with the address "%s" shows "%s"', (email, shown) => {
  const purpose = shown ? 'confirmation' : 'new-password'
  const url = new URL(`https://cards.example/signin#${TOKEN}&email=${email}`)
  expect(parseSignInParams(url)).toMatchObject({ kind: 'token', purpose, email: shown })
})
