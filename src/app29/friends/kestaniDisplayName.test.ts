/*
 * Checks which name a player is greeted with: a chosen one, else the mailbox name, else 'Player'.
 */
import { expect, test } from 'vitest'
import { kestaniDisplayName } from './kestaniDisplayName'

// Blank names are skipped, and `name` wins over `full_name`. A mailbox of separators only leaves
// no words.
test.each([
  [{ user_metadata: { full_name: '  ', name: ' Shraboni ' } }, 'Shraboni'],
  [{ user_metadata: { full_name: 'Old Name', name: 'New Name' } }, 'New Name'],
  [{ email: 'card__fan-29@example.com' }, 'Card fan 29'],
  [{ email: '._-@example.com' }, 'Player'],
  [{}, 'Player'],
])('%j is greeted as %s', (user, name) => expect(kestaniDisplayName({ id: 'u', ...user })).toBe(name))
