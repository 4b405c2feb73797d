import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { repeatedTaps } from '../../shell/history/repeatedTapFilter'
import { useStore } from '../../shell/hooks/store'
import type { GameSocket } from '../socket/useGameSocket'
import { createPrivateTable, type PrivateTableActions, type TableLink } from './privateTableStore'
import type { useJoiningPlayer } from './useJoiningPlayer'

type Options = {
  player: Pick<ReturnType<typeof useJoiningPlayer>, 'joinIdentity' | 'ownName' | 'accountStatus'>
  /** The page follows this link as soon as it is visible. */
  link?: TableLink | null
  isVisible?: boolean
  actions: PrivateTableActions
}

/** Connects the page to the player's way to a private table. */
export function usePrivateTable(
  { gameConnection }: Pick<GameSocket, 'gameConnection'>,
  { player, link = null, isVisible = true, actions }: Options,
) {
  const latestActions = useRef(actions)
  latestActions.current = actions
  const [table] = useState(() =>
    createPrivateTable(gameConnection, link, {
      onSeated: (seat) => latestActions.current.onSeated(seat),
      onInviteToTable: (roomId) => latestActions.current.onInviteToTable?.(roomId),
      onOpenPage: (roomId, hasMatch) => latestActions.current.onOpenPage?.(roomId, hasMatch),
    }),
  )
  const { flow, proposedCode } = useStore(table)
  useLayoutEffect(() => table.start(), [table])
  // The page shows and hides panels with the progress of a request, which moves its buttons.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs whenever the panels change
  useLayoutEffect(() => repeatedTaps.pageShown(performance.now()), [flow.kind])

  const { displayName, accessToken, guestId } = player.joinIdentity
  const { ownName, accountStatus } = player
  useEffect(
    () => table.setPlayer(accountStatus, { displayName, accessToken, guestId, ownName }),
    [table, accountStatus, displayName, accessToken, guestId, ownName],
  )
  useEffect(() => {
    if (isVisible) table.view()
  }, [table, isVisible])

  return { flow, proposedCode, table }
}
