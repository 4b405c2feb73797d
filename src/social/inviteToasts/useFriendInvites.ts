import { useCallback, useEffect, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { readFriendship } from '../../online/invites/readFriendship'
import { fetchSenderProfile } from '../../online/invites/senderProfile'
import {
  sendTableInviteResponse,
  subscribeTableInvites,
  type TableInvite,
  type TableInviteResponse,
} from '../../online/invites/tableInviteChannel'
import { liveTablePath, waitingRoomPath } from '../../online/waitingRoom/tablePaths'
import { confirmBeforeLeaving, reportDestinationGone } from '../../shell/history/leaveGuard'
import { PRODUCTS } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { answeredInvites, rememberAnsweredInvite } from './answeredInvites'

const MAX_HELD_INVITES = 5
const RETRY_MS = 3000

type ReceivedInvites = readonly TableInvite[]

const withoutAnswered = (invites: ReceivedInvites, answeredIds: readonly string[]): ReceivedInvites =>
  invites.filter(({ inviteId }) => !answeredIds.includes(inviteId))

/**
 * Adds an invite to the list, unless it is there already, and removes the oldest invites beyond the limit. If a friend
 * sends an invite to the same table again, it replaces the first one.
 */
function withInvite(invites: ReceivedInvites, invite: TableInvite): ReceivedInvites {
  if (invites.some(({ inviteId }) => inviteId === invite.inviteId)) return invites
  const otherInvites = withoutAnswered(invites, answeredInvites.read()).filter(
    ({ fromUserId, roomCode }) => fromUserId !== invite.fromUserId || roomCode !== invite.roomCode,
  )
  return [...otherInvites, invite].slice(-MAX_HELD_INVITES)
}

/** Returns the player's public name, which the answer to an invite contains. */
async function inviteResponderName(userId: string): Promise<string> {
  const { name } = await fetchSenderProfile(userId)
  return name?.trim() || 'Player'
}

const tablePath = (roomCode: string) =>
  `${PRODUCTS.velmora304.routes.privateTable}?join=${encodeURIComponent(roomCode)}`

/** Manages invites to friends' tables until the player accepts or declines them, or until they expire. */
export function useFriendInvites() {
  const { status, user } = useAuth()
  const userId = status === 'authenticated' ? user?.id : undefined
  const navigate = useNavigate()
  const { key, pathname, search } = useLocation()
  const currentPath = pathname + search
  const [receivedInvites, setReceivedInvites] = useState<ReceivedInvites>([])
  const answeredIds = useLocalRecord(answeredInvites)
  const invites = withoutAnswered(receivedInvites, answeredIds)
  const isAtTable = ({ roomCode }: TableInvite) =>
    [waitingRoomPath(roomCode), liveTablePath(roomCode)].includes(currentPath)
  const [confirmingInviteId, setConfirmingInviteId] = useState<string | null>(null)

  useEffect(() => {
    if (!userId) return
    let isOver = false
    // Any signed-in player can send to this channel, so only invites from friends are shown.
    async function onInvite(invite: TableInvite) {
      const { fromUserId, fromDisplayName } = invite
      const [friendship, { name, photo }] = await Promise.all([
        readFriendship(fromUserId),
        fetchSenderProfile(fromUserId),
      ])
      if (!friendship.ok) {
        // The invite is not sent again when the connection is back.
        setTimeout(() => !isOver && invite.expiresAt > Date.now() && void onInvite(invite), RETRY_MS)
        return
      }
      if (!friendship.value) return
      const namedInvite = { ...invite, fromDisplayName: name ?? fromDisplayName, fromAvatarUrl: photo }
      if (!isOver) setReceivedInvites((invites) => withInvite(invites, namedInvite))
    }
    function onResponse({ toUserId, inviteId }: TableInviteResponse) {
      // The player has answered the invite on another device.
      if (toUserId === userId) rememberAnsweredInvite(inviteId)
    }
    // The invite may not be in the list yet.
    const onWithdrawn = rememberAnsweredInvite
    const unsubscribe = subscribeTableInvites({ userId, onInvite, onResponse, onWithdrawn })
    return () => {
      isOver = true
      unsubscribe()
      setReceivedInvites([])
    }
  }, [userId])

  // The player may be asked at this moment whether to leave a running match for the table of an invite.
  const lastInvites = useRef(invites)
  useEffect(() => {
    // The table of an invite that has expired is still open.
    const removedInvites = lastInvites.current.filter(({ expiresAt }) => expiresAt > Date.now())
    for (const { roomCode } of removedInvites)
      if (!invites.some((invite) => invite.roomCode === roomCode)) reportDestinationGone(tablePath(roomCode))
    lastInvites.current = invites
  })

  const hasInvites = receivedInvites.length > 0
  useEffect(() => {
    if (!hasInvites) return
    const removeExpired = () =>
      setReceivedInvites((invites) => invites.filter(({ expiresAt }) => expiresAt > Date.now()))
    const expiryTimer = setInterval(removeExpired, 1000)
    return () => clearInterval(expiryTimer)
  }, [hasInvites])

  async function respondToInvite({ inviteId, fromUserId }: TableInvite, decision: 'accepted' | 'declined') {
    if (!userId) return
    rememberAnsweredInvite(inviteId)
    await sendTableInviteResponse({
      toSenderUserId: fromUserId,
      inviteId,
      responderUserId: userId,
      responderDisplayName: await inviteResponderName(userId),
      decision,
    })
  }

  // An invite is reported as accepted only once the player arrives at its table. Until then, the player can press "Join
  // Table" again, for example after deciding not to leave a running match.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only invites that exist on arrival can be accepted by it
  useEffect(() => {
    for (const invite of invites) if (isAtTable(invite)) void respondToInvite(invite, 'accepted')
  }, [key])

  const isJoining = ({ roomCode }: TableInvite) => tablePath(roomCode) === currentPath
  const findInvite = (inviteId: string) => invites.find((invite) => invite.inviteId === inviteId)
  return {
    /** The invites that the player can still answer. */
    invites: invites.filter((invite) => !isJoining(invite) && !isAtTable(invite)),
    /** Id of the invite for which the player is being asked to leave a running match. */
    confirmingInviteId,
    clearConfirmation: useCallback(() => setConfirmingInviteId(null), []),
    accept(inviteId: string) {
      const invite = findInvite(inviteId)
      if (!invite) return
      if (confirmBeforeLeaving(tablePath(invite.roomCode))) setConfirmingInviteId(inviteId)
      else void navigate(tablePath(invite.roomCode))
    },
    decline(inviteId: string) {
      const invite = findInvite(inviteId)
      if (invite) void respondToInvite(invite, 'declined')
    },
  }
}
