import { useCallback, useEffect, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { isFriend } from '../../online/invites/isFriend'
import { fetchSenderProfile } from '../../online/invites/senderProfile'
import {
  sendTableInviteResponse,
  subscribeTableInvites,
  type TableInvite,
  type TableInviteResponse,
} from '../../online/invites/tableInviteChannel'
import { readLastPrivateRoom } from '../../online/room/privateRoomSession'
import { waitingRoomPath } from '../../online/waitingRoom/tablePaths'
import { withTimeout } from '../../shell/backend/withTimeout'
import { useToast } from '../../shell/controls/Toast'
import { confirmBeforeLeaving } from '../../shell/history/leaveGuard'
import { PRODUCTS } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { answeredInvites, rememberAnsweredInvite } from './answeredInvites'

const MAX_HELD_INVITES = 5
/** A player who waits longer for the backend opens the friend's table without its confirmation. */
const CONFIRMATION_TIMEOUT_MS = 5000

type ReceivedInvites = readonly TableInvite[]

const withoutAnswered = (invites: ReceivedInvites, answeredIds: readonly string[]): ReceivedInvites =>
  invites.filter(({ inviteId }) => !answeredIds.includes(inviteId))

/** Adds an invite to the list, unless it is there already, and removes the oldest invites beyond the limit. */
function withInvite(invites: ReceivedInvites, invite: TableInvite): ReceivedInvites {
  if (invites.some(({ inviteId }) => inviteId === invite.inviteId)) return invites
  return [...withoutAnswered(invites, answeredInvites.read()), invite].slice(-MAX_HELD_INVITES)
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
  const latestPathname = useRef(pathname)
  latestPathname.current = pathname
  const [receivedInvites, setReceivedInvites] = useState<ReceivedInvites>([])
  const answeredIds = useLocalRecord(answeredInvites)
  const invites = withoutAnswered(receivedInvites, answeredIds)
  const [confirmingInviteId, setConfirmingInviteId] = useState<string | null>(null)
  const [acceptingInviteId, setAcceptingInviteId] = useState<string | null>(null)
  const [toast, showToast] = useToast('friend-invite-news', 4000)

  useEffect(() => {
    if (!userId) return
    let isOver = false
    const removeInvites = (isRemoved: (invite: TableInvite) => boolean) =>
      setReceivedInvites((invites) => invites.filter((invite) => !isRemoved(invite)))
    // Any signed-in player can send to this channel, so only invites from friends are shown.
    async function onInvite(invite: TableInvite) {
      const { fromUserId, fromDisplayName } = invite
      const [isFromFriend, { name, photo }] = await Promise.all([isFriend(fromUserId), fetchSenderProfile(fromUserId)])
      if (!isFromFriend) return
      const namedInvite = { ...invite, fromDisplayName: name ?? fromDisplayName, fromAvatarUrl: photo }
      if (!isOver) setReceivedInvites((invites) => withInvite(invites, namedInvite))
    }
    function onResponse({ toUserId, inviteId, decision }: TableInviteResponse) {
      // The player has answered the invite on another device.
      if (toUserId === userId) rememberAnsweredInvite(inviteId)
      // A friend who accepts an invite leaves their own table, so their invites to it are no longer valid.
      else if (decision === 'accepted') removeInvites(({ fromUserId }) => fromUserId === toUserId)
    }
    const onWithdrawn = (inviteId: string) => removeInvites((invite) => invite.inviteId === inviteId)
    const unsubscribe = subscribeTableInvites({ userId, onInvite, onResponse, onWithdrawn })
    return () => {
      isOver = true
      unsubscribe()
      setReceivedInvites([])
    }
  }, [userId])

  const hasInvites = receivedInvites.length > 0
  useEffect(() => {
    if (!hasInvites) return
    const removeExpired = () =>
      setReceivedInvites((invites) => invites.filter(({ expiresAt }) => expiresAt > Date.now()))
    const expiryTimer = setInterval(removeExpired, 1000)
    return () => clearInterval(expiryTimer)
  }, [hasInvites])

  async function sendAnswer(userId: string, invite: TableInvite, decision: 'accepted' | 'declined') {
    return sendTableInviteResponse({
      toSenderUserId: invite.fromUserId,
      inviteId: invite.inviteId,
      responderUserId: userId,
      responderDisplayName: await inviteResponderName(userId),
      decision,
    })
  }

  function respondToInvite(invite: TableInvite, decision: 'accepted' | 'declined'): void {
    if (!userId) return
    rememberAnsweredInvite(invite.inviteId)
    void sendAnswer(userId, invite, decision)
  }

  // An invite is reported as accepted only once the player arrives at its table, because the player may still decide
  // not to leave a running match.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only invites that exist on arrival can be accepted by it
  useEffect(() => {
    for (const invite of invites)
      if (tablePath(invite.roomCode) === pathname + search) respondToInvite(invite, 'accepted')
  }, [key])

  /**
   * Accepts an invite while the player has a table, which closes when the player leaves it. A friend may be on the way
   * there at the same moment, so the backend decides who of them leaves.
   */
  async function acceptFromOwnTable(userId: string, invite: TableInvite, ownRoomId: string): Promise<void> {
    const { inviteId, roomCode, fromDisplayName } = invite
    setAcceptingInviteId(inviteId)
    const answer = withTimeout(CONFIRMATION_TIMEOUT_MS, sendAnswer(userId, invite, 'accepted'))
    const refusal = await answer.catch(() => undefined)
    setAcceptingInviteId(null)
    if (refusal === 'joins_you') {
      showToast('A friend is coming to your table.')
      if (latestPathname.current !== waitingRoomPath(ownRoomId)) void navigate(tablePath(ownRoomId))
      return
    }
    rememberAnsweredInvite(inviteId)
    if (refusal === 'table_closed') showToast(`${fromDisplayName}'s table is no longer open.`)
    else void navigate(tablePath(roomCode))
  }

  const findInvite = (inviteId: string) => invites.find((invite) => invite.inviteId === inviteId)
  return {
    invites,
    /** Id of the invite for which the player is being asked to leave a running match. */
    confirmingInviteId,
    clearConfirmation: useCallback(() => setConfirmingInviteId(null), []),
    /** Id of the invite that the player has accepted, until the backend has confirmed it. */
    acceptingInviteId,
    toast,
    accept(inviteId: string) {
      const invite = findInvite(inviteId)
      if (!invite || !userId) return
      const ownRoomId = readLastPrivateRoom()?.roomId
      if (confirmBeforeLeaving(tablePath(invite.roomCode))) setConfirmingInviteId(inviteId)
      else if (ownRoomId) void acceptFromOwnTable(userId, invite, ownRoomId)
      else void navigate(tablePath(invite.roomCode))
    },
    decline(inviteId: string) {
      const invite = findInvite(inviteId)
      if (invite) respondToInvite(invite, 'declined')
    },
  }
}
