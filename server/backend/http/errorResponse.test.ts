/*
 * Checks what players and the log get to see when a request fails. Both tests replace
 * console.error to capture the log, and the first also freezes performance.now, so that a minute
 * can pass without waiting.
 */
import { format } from 'node:util'
import { protocol } from '@electric-sql/pglite'
import { expect, it, vi } from 'vitest'
import { errorResponse } from './errorResponse'

const databaseError = (code: string, message: string, params: string[] = []) =>
  Object.assign(new protocol.messages.DatabaseError(message, 0, 'error'), { code, params })

const statusAndMessage = (cause: unknown) => {
  const { status, body } = errorResponse(cause)
  return [status, JSON.parse(String(body)).message]
}

it('logs what prevents the server from writing in one sentence a minute, and does not show it to players', () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const clock = vi.spyOn(performance, 'now').mockReturnValue(1e9)
  const hidden = [500, 'Something went wrong on the server.']
  for (const _ of Array(20)) {
    expect(statusAndMessage(databaseError('53100', 'could not extend file "a": No space left on device'))).toEqual(
      hidden,
    )
    expect(statusAndMessage(new Error('ENOSPC: no space left on device, write'))).toEqual(hidden)
  }
  // The database uses the same code for players without permission.
  expect(statusAndMessage(databaseError('42501', 'could not open file "a": Permission denied'))).toEqual(hidden)
  expect(statusAndMessage(databaseError('42501', 'permission denied for table a'))[0]).toBe(403)
  // The 40 disk errors share one sentence and the file permission error gets its own, because each
  // kind of problem is limited separately. The refused table access adds nothing, as it is
  // answered with 403 and not logged.
  expect(log.mock.calls).toEqual([
    [expect.stringMatching(/^Players' requests fail.*the disk is full/)],
    [expect.stringMatching(/^Players' requests fail.*another user/)],
  ])
  // After 61 seconds the minute is over, so the same disk problem is logged again as the third
  // call.
  clock.mockReturnValue(1e9 + 61_000)
  errorResponse(new Error('ENOSPC: no space left on device, write'))
  expect(log).toHaveBeenCalledTimes(3)
  clock.mockRestore()
  log.mockRestore()
})

it('never writes the values of a statement to the log', () => {
  const output: string[] = []
  // The values are rendered with format, as console.error does, so that an error's extra
  // properties such as params would show up in the output.
  const log = vi.spyOn(console, 'error').mockImplementation((...values) => void output.push(format(...values)))
  errorResponse(databaseError('XX001', 'invalid page', ['ann@example.com']))
  expect(output.join()).toContain('invalid page')
  expect(output.join()).not.toContain('ann@example.com')
  log.mockRestore()
})
