/*
 * Shows the player's open friend requests in two columns, received ones with Accept and Decline,
 * sent ones with Cancel. The lists and the busy state come from `friendLists`, and this component
 * keeps no state of its own. Each button hands `runAction` a key, the service call and a check on
 * the friends page data that tells whether the action has taken effect.
 */
import { Button } from '../../shell/controls/Button'
import { Panel } from '../../shell/controls/Panel'
import { EmptyState } from '../../shell/controls/states'
import { acceptFriendRequest, cancelFriendRequest, declineFriendRequest } from './friendsService'
import { PlayerRow } from './PlayerRow'
import { PlayerRows } from './PlayerRows'
import { RowButton } from './RowButton'
import { type FriendLists, type FriendsPageData, isGone } from './useFriendLists'

/**
 * A friendship is the same row as its request, so an accepted request appears among the friends
 * under its old id. Absence from the pending requests would prove less, because a cancelled
 * request leaves them too.
 */
const isAccepted =
  (requestId: string) =>
  ({ friends }: FriendsPageData) =>
    friends.some((friend) => friend.requestId === requestId)

export function RequestsTab({ friendLists, onInvite }: { friendLists: FriendLists; onInvite: () => void }) {
  const { incoming, outgoing, runAction, isBusy } = friendLists
  // Both `PlayerRows` stay mounted when they have no rows, because their layout effect moves the
  // focus from the last removed row to the tab panel. The empty states are therefore added beside
  // the lists and do not replace them.
  return (
    <div className="friends-columns">
      <Panel scrolls>
        <h3 className="v-heading">Incoming</h3>
        <PlayerRows label="Incoming" testId="friends-list-incoming">
          {incoming.map(({ requestId, fromDisplayName, fromAvatarUrl }) => {
            // Request `r1` gives `accept:r1` and `decline:r1`, so the two buttons have separate
            // busy states. `isBusy` and `runAction` must get the same key.
            const [acceptKey, declineKey] = [`accept:${requestId}`, `decline:${requestId}`]
            return (
              <PlayerRow key={requestId} name={fromDisplayName} avatarUrl={fromAvatarUrl}>
                <RowButton
                  tone="green"
                  busy={isBusy(acceptKey)}
                  onClick={() => runAction(acceptKey, () => acceptFriendRequest(requestId), isAccepted(requestId))}
                >
                  Accept
                </RowButton>
                <RowButton
                  busy={isBusy(declineKey)}
                  onClick={() => runAction(declineKey, () => declineFriendRequest(requestId), isGone(requestId))}
                >
                  Decline
                </RowButton>
              </PlayerRow>
            )
          })}
        </PlayerRows>
        {incoming.length === 0 && (
          <EmptyState title="Inbox is clear." testId="friends-empty-incoming">
            Friend requests land here when other players invite you.
          </EmptyState>
        )}
      </Panel>
      <Panel scrolls>
        <h3 className="v-heading">Sent</h3>
        <PlayerRows label="Sent" testId="friends-list-outgoing">
          {outgoing.map(({ requestId, toDisplayName, toAvatarUrl }) => {
            // The prefix keeps this key distinct from the keys of the other actions.
            const cancelKey = `cancel:${requestId}`
            return (
              <PlayerRow key={requestId} name={toDisplayName} avatarUrl={toAvatarUrl}>
                <RowButton
                  busy={isBusy(cancelKey)}
                  onClick={() => runAction(cancelKey, () => cancelFriendRequest(requestId), isGone(requestId))}
                >
                  Cancel
                </RowButton>
              </PlayerRow>
            )
          })}
        </PlayerRows>
        {outgoing.length === 0 && (
          <EmptyState
            title="No invites in flight."
            testId="friends-empty-outgoing"
            action={
              <Button size="small" data-testid="friends-empty-outgoing-cta" onClick={onInvite}>
                Open Invite →
              </Button>
            }
          >
            Your sent invites will show here. Open Invite to send one.
          </EmptyState>
        )}
      </Panel>
    </div>
  )
}
