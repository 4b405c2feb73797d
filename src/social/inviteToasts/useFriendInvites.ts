import { useCallback, useEffect, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import type { AuthUser } from '../../accounts/session/authUser'
import { useAuth } from '../../accounts/session/useAuth'
import { faceOf } from '../../online/invites/faceOf'
import { isFriend } from '../../online/invites/isFriend'
import {
  INVITE_TTL_MS,
  sendTableInviteResponse,
  subscribeTableInvites,
  type TableInvite,
} from '../../online/invites/tableInviteChannel'
import { leaveTableFor } from '../../online/table/leaveTable'
import { PRODUCTS } from '../../shell/product/product'

const MAX_HELD_INVITES = 5

type Held = readonly TableInvite[]

/**
 * Adds an invite to the list, unless it is there already, and removes the oldest ones beyond the limit. The sender
 * chooses `expiresAt`, so the lifetime is limited again here.
 */
function withInvite(held: Held, invite: TableInvite): Held {
  if (held.some(({ inviteId }) => inviteId === invite.inviteId)) return held
  const expiresAt = Math.min(invite.expiresAt, Date.now() + INVITE_TTL_MS)
  return [...held, { ...invite, expiresAt }].slice(-MAX_HELD_INVITES)
}

/** Returns the player's name as shown to the sender of the invite. */
function inviteResponderName({ user_metadata, email }: AuthUser): string {
  const { display_name } = user_metadata ?? {}
  const ownName = typeof display_name === 'string' ? display_name.trim() : ''
  const [mailbox = ''] = (email ?? '').split('@')
  return ownName || mailbox.charAt(0).toUpperCase() + mailbox.slice(1) || 'Player'
}

const tablePath = ({ roomCode }: TableInvite) =>
  `${PRODUCTS.velmora304.routes.privateTable}?join=${encodeURIComponent(roomCode)}`

/** Manages invites to friends' tables until they are answered or expire. */
export function useFriendInvites() {
  const { status, user } = useAuth()
  const player = status === 'authenticated' ? user : null
  const userId = player?.id
  const navigate = useNavigate()
  const { key, pathname, search } = useLocation()
  const [invites, setInvites] = useState<Held>([])
  const [askedAbout, setAskedAbout] = useState<string | null>(null)

  useEffect(() => {
    if (!userId) return
    let isOver = false
    // Any signed-in player can send to this channel, so only invites from friends are shown.
    async function onInvite(invite: TableInvite) {
      const { fromUserId, fromDisplayName } = invite
      if (!(await isFriend(fromUserId))) return
      const { name, photo } = await faceOf(fromUserId)
      const shown = { ...invite, fromDisplayName: name ?? fromDisplayName, fromAvatarUrl: photo }
      if (!isOver) setInvites((held) => withInvite(held, shown))
    }
    const unsubscribe = subscribeTableInvites({ userId, onInvite, onResponse() {} })
    return () => {
      isOver = true
      unsubscribe()
      setInvites([])
    }
  }, [userId])

  const isHolding = invites.length > 0
  useEffect(() => {
    if (!isHolding) return
    const dropExpired = () => setInvites((held) => held.filter(({ expiresAt }) => expiresAt > Date.now()))
    const sweep = setInterval(dropExpired, 1000)
    return () => clearInterval(sweep)
  }, [isHolding])

  function answer(invite: TableInvite, decision: 'accepted' | 'declined') {
    if (!player) return
    setInvites((held) => held.filter(({ inviteId }) => inviteId !== invite.inviteId))
    void sendTableInviteResponse({
      toSenderUserId: invite.fromUserId,
      inviteId: invite.inviteId,
      responderUserId: player.id,
      responderDisplayName: inviteResponderName(player),
      decision,
    })
  }

  // An invite counts as accepted when the player arrives at its table, because leaving a running match needs a
  // confirmation first.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only invites that exist on arrival can be accepted by it
  useEffect(() => {
    for (const invite of invites) if (tablePath(invite) === pathname + search) answer(invite, 'accepted')
  }, [key])

  const held = (inviteId: string) => invites.find((invite) => invite.inviteId === inviteId)
  return {
    invites,
    /** Id of the invite for which the player is being asked to leave a running match. */
    askedAbout,
    forgetQuestion: useCallback(() => setAskedAbout(null), []),
    accept(inviteId: string) {
      const invite = held(inviteId)
      if (!invite) return
      if (leaveTableFor(tablePath(invite))) setAskedAbout(inviteId)
      else void navigate(tablePath(invite))
    },
    decline(inviteId: string) {
      const invite = held(inviteId)
      if (invite) answer(invite, 'declined')
    },
  }
}
