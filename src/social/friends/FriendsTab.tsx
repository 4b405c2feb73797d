import { useNavigate } from 'react-router'
import { Button } from '../../shell/controls/Button'
import { EmptyState, LoadingState } from '../../shell/controls/states'
import { FriendsIcon } from '../../shell/icons/goldIcons'
import { currentProduct } from '../../shell/product/product'
import { isGettingReady, type PresenceEntry } from '../presence/presenceEntry'
import { usePresence } from '../presence/usePresence'
import { FriendPresencePill } from './FriendPresencePill'
import { type FriendEntry, unfriend } from './friendsService'
import { PlayerRow } from './PlayerRow'
import { PlayerRows } from './PlayerRows'
import { RowButton } from './RowButton'
import { sortFriends } from './sortFriends'
import { type FriendLists, isGone } from './useFriendLists'

const isPlaying = (presence: PresenceEntry) => presence.status === 'in_game' && !isGettingReady(presence)

function inviteHint(presence: PresenceEntry | undefined): string {
  if (!presence) return 'Friend is offline'
  return isPlaying(presence) ? 'Friend is in a game' : 'Invite to a private table'
}

export function FriendsTab({ friendLists, onInvite }: { friendLists: FriendLists; onInvite: () => void }) {
  const navigate = useNavigate()
  const presences = usePresence()
  const { friends, loaded, runAction, isBusy } = friendLists

  const openTableFor = ({ otherUserId, otherDisplayName }: FriendEntry) => {
    const query = `invite=${encodeURIComponent(otherUserId)}&inviteName=${encodeURIComponent(otherDisplayName)}`
    void navigate(`${currentProduct().routes.privateTable}?${query}`)
  }

  if (!loaded) return <LoadingState testId="friends-list-loading" />
  if (friends.length === 0)
    return (
      <EmptyState
        title="No friends yet."
        picture={<FriendsIcon title="" size={44} />}
        testId="friends-empty-friends"
        action={
          <Button tone="gold" data-testid="friends-empty-friends-cta" onClick={onInvite}>
            Open Invite →
          </Button>
        }
      >
        Add a friend to play matches together and grow your court.
      </EmptyState>
    )
  return (
    <PlayerRows label="Friends" testId="friends-list-friends">
      {sortFriends(friends, presences).map((friend) => {
        const presence = presences.get(friend.otherUserId)
        const unfriendKey = `unfriend:${friend.requestId}`
        return (
          <PlayerRow
            key={friend.requestId}
            name={friend.otherDisplayName}
            avatarUrl={friend.otherAvatarUrl}
            note={<FriendPresencePill entry={presence} />}
          >
            <Button
              size="small"
              tone="green"
              title={inviteHint(presence)}
              disabled={!presence || isPlaying(presence)}
              data-testid={`friend-invite-btn:${friend.otherUserId}`}
              onClick={() => openTableFor(friend)}
            >
              Invite
            </Button>
            <RowButton
              busy={isBusy(unfriendKey)}
              onClick={() => runAction(unfriendKey, () => unfriend(friend.requestId), isGone(friend.requestId))}
            >
              Remove
            </RowButton>
          </PlayerRow>
        )
      })}
    </PlayerRows>
  )
}
