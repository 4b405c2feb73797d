import { useCallback, useEffect, useMemo, useRef, useState } from 'react'
import type { GameSocket } from '../socket/useGameSocket'
import { type RequestOutcome, usePendingRequest } from '../socket/usePendingRequest'
import { mapServerError, SERVER_ERROR_MESSAGES } from './refusals'
import type { GameCommand, RoomActionKind, RoomTableHandlerContext } from './roomTableHandlers'

const ERROR_SHOWS_MS = 4500
/** A turn is short: whoever has played hears soon that the line is dead, and not only when no reply has come. */
const LINE_PATIENCE_MS = 4000
const KINDS: readonly RoomActionKind[] = ['bid', 'trump', 'play']

type CommandContext = Pick<
  RoomTableHandlerContext,
  'send' | 'isAnyActionInflight' | 'registerInflight' | 'showSafeError'
>

/**
 * The one command of the table that may be under way, and what to tell the player when it is refused. A lost reply
 * frees the table like any other answer: the next snapshot shows what became of the command.
 */
export function useTableCommands(
  socket: GameSocket,
  onAnswered?: (kind: RoomActionKind) => void,
): { context: CommandContext; errorText: string | null } {
  const { ask, isWaiting } = usePendingRequest<GameCommand>(socket)
  const { checkLine } = socket
  const [errors, setErrors] = useState<Partial<Record<RoomActionKind, string>>>({})
  const timers = useRef<Partial<Record<RoomActionKind, ReturnType<typeof setTimeout>>>>({})
  const kind = useRef<RoomActionKind>('play')
  const answered = useRef(onAnswered)
  answered.current = onAnswered

  const show = useCallback((of: RoomActionKind, message: string | undefined) => {
    clearTimeout(timers.current[of])
    setErrors((errors) => ({ ...errors, [of]: message }))
    if (message) timers.current[of] = setTimeout(() => show(of, undefined), ERROR_SHOWS_MS)
  }, [])

  const settle = useCallback(
    (of: RoomActionKind, type: GameCommand['type'], outcome: RequestOutcome) => {
      if (outcome.kind === 'unanswered') {
        show(of, SERVER_ERROR_MESSAGES.CONNECTION_LOST)
        checkLine()
        return
      }
      // The table itself tells what the clock decided instead, and the next hand is there to be seen.
      const isBidding = of === 'bid' && type !== 'START_NEXT_HAND'
      const isSilent = outcome.kind === 'ok' || (outcome.reason === 'questionChanged' && !isBidding)
      show(of, isSilent ? undefined : mapServerError(outcome).message)
      answered.current?.(of)
    },
    [checkLine, show],
  )

  useEffect(() => {
    const running = timers.current
    return () => {
      for (const of of KINDS) clearTimeout(running[of])
    }
  }, [])

  const context = useMemo<CommandContext>(
    () => ({
      isAnyActionInflight: isWaiting,
      registerInflight: (next) => {
        kind.current = next
      },
      send: (command) => {
        const of = kind.current
        ask(command, (outcome) => settle(of, command.type, outcome))
        checkLine(LINE_PATIENCE_MS)
        return true
      },
      showSafeError: show,
    }),
    [ask, checkLine, isWaiting, settle, show],
  )
  const first = KINDS.find((of) => errors[of])
  return { context, errorText: (first && errors[first]) ?? null }
}
