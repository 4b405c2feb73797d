import { useCallback, useEffect, useMemo, useRef, useState } from 'react'
import type { RequestOutcome } from '../socket/request'
import type { GameSocket } from '../socket/useGameSocket'
import { mapServerError, SERVER_ERROR_MESSAGES } from './errorTexts'
import type { GameCommand, RoomActionKind, RoomTableHandlerContext } from './roomTableHandlers'

const ERROR_SHOWS_MS = 4500
/**
 * The timeout of the ping that is sent with each command. The ping detects a dead connection sooner than the timeout of
 * the command, which is too long for a turn.
 */
const PING_TIMEOUT_MS = 4000
const ACTION_KINDS: readonly RoomActionKind[] = ['bid', 'trump', 'play']

type CommandContext = Pick<
  RoomTableHandlerContext,
  'send' | 'isAnyActionInflight' | 'registerInflight' | 'showSafeError'
>

/**
 * Sends one table command at a time and provides the error text if it fails. A lost reply also ends the command; the
 * next snapshot shows whether it was applied.
 */
export function useTableCommands(
  socket: GameSocket,
  onAnswered?: (kind: RoomActionKind) => void,
): { context: CommandContext; errorText: string | null } {
  const { request, pingServer } = socket
  const isPending = useRef(false)
  const [errors, setErrors] = useState<Partial<Record<RoomActionKind, string>>>({})
  const timers = useRef<Partial<Record<RoomActionKind, ReturnType<typeof setTimeout>>>>({})
  const kind = useRef<RoomActionKind>('play')
  const latestOnAnswered = useRef(onAnswered)
  latestOnAnswered.current = onAnswered

  const showError = useCallback((actionKind: RoomActionKind, message: string | undefined) => {
    clearTimeout(timers.current[actionKind])
    setErrors((errors) => ({ ...errors, [actionKind]: message }))
    if (message) timers.current[actionKind] = setTimeout(() => showError(actionKind, undefined), ERROR_SHOWS_MS)
  }, [])

  const onResult = useCallback(
    (actionKind: RoomActionKind, type: GameCommand['type'], outcome: RequestOutcome) => {
      if (outcome.kind === 'unanswered') {
        showError(actionKind, SERVER_ERROR_MESSAGES.CONNECTION_LOST)
        pingServer()
        return
      }
      // A command that reached the server too late shows no error, because the table already shows the next turn or
      // hand. Only late bids show an error.
      const isBidding = actionKind === 'bid' && type !== 'START_NEXT_HAND'
      const isSilent = outcome.kind === 'ok' || (outcome.reason === 'questionChanged' && !isBidding)
      showError(actionKind, isSilent ? undefined : mapServerError(outcome).message)
      latestOnAnswered.current?.(actionKind)
    },
    [pingServer, showError],
  )

  useEffect(() => {
    const runningTimers = timers.current
    return () => {
      for (const actionKind of ACTION_KINDS) clearTimeout(runningTimers[actionKind])
    }
  }, [])

  const context = useMemo<CommandContext>(
    () => ({
      isAnyActionInflight: () => isPending.current,
      registerInflight: (next) => {
        kind.current = next
      },
      send: (command) => {
        const actionKind = kind.current
        isPending.current = true
        void request(command).then((outcome) => {
          isPending.current = false
          onResult(actionKind, command.type, outcome)
        })
        pingServer(PING_TIMEOUT_MS)
        return true
      },
      showSafeError: showError,
    }),
    [request, pingServer, onResult, showError],
  )
  const firstFailedAction = ACTION_KINDS.find((actionKind) => errors[actionKind])
  return { context, errorText: (firstFailedAction && errors[firstFailedAction]) ?? null }
}
