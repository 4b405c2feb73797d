// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { Dialog } from '../shell/controls/Dialog'
import { LobbyGreeting } from './LobbyGreeting'
import { latestPatchNote, markPatchNotesSeen } from './patchNotes/patchNotes'

test('the daily streak waits until the player has answered a question that opens with the lobby', async () => {
  // With the latest patch notes marked as seen, only the question can hold back the streak.
  markPatchNotesSeen(latestPatchNote()?.version ?? '')
  // The question mounts together with the greeting, the case in which `useTopDialog` does not
  // report it on the first render.
  const lobby = (isAsking: boolean) => (
    <MemoryRouter>
      <LobbyGreeting />
      {isAsking && <Dialog testId="question">Sign in with the other account?</Dialog>}
    </MemoryRouter>
  )
  const { rerender } = render(lobby(true))
  expect(screen.getByTestId('question')).toBeTruthy()
  expect(screen.queryByTestId('daily-streak-modal')).toBeNull()
  // The same greeting stays mounted here, so it has to react to the question closing.
  rerender(lobby(false))
  await screen.findByTestId('daily-streak-modal')
})
