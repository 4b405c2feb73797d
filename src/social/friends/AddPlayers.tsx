import { normalizeName } from '../../engine/wire/displayName'
import { Button } from '../../shell/controls/Button'
import { Field } from '../../shell/controls/Field'
import { Panel } from '../../shell/controls/Panel'
import { FRIENDS_SEARCH_LIMIT, type PlayerSearchResult, sendFriendRequest } from './friendsService'
import { PlayerRow } from './PlayerRow'
import { RowButton } from './RowButton'
import type { FriendLists, FriendsPageData } from './useFriendLists'
import { usePlayerSearch } from './usePlayerSearch'

interface AddPlayersProps {
  friendLists: FriendLists
  /** The name that the player searches. */
  text: string
  onTextChange: (text: string) => void
}

/** Searches players by name, and sends friend requests. */
export function AddPlayers({ friendLists, text, onTextChange }: AddPlayersProps) {
  const { search, searchAgain } = usePlayerSearch(text, friendLists.fail)
  const foundPlayers = search.kind === 'too-short' ? [] : search.players
  const isSearchedName = ({ displayName }: PlayerSearchResult) =>
    displayName.toLowerCase() === normalizeName(text).toLowerCase()
  const haveSameName = foundPlayers.filter(isSearchedName).length > 1

  function retry() {
    searchAgain()
    // `load` also removes the error text from the page.
    void friendLists.load()
  }

  return (
    <Panel scrolls data-testid="friends-invite-add-section">
      <header className="friends-column-head">
        <h3 className="v-heading">
          <i aria-hidden="true">+</i>
          Add Velmora Player
        </h3>
        <p className="v-note">
          Add a player already on Velmora 304. Search by display name, or paste your friend's invite link.
        </p>
      </header>
      <Field
        label="Search Velmora 304 players by display name"
        hideLabel
        type="search"
        placeholder="Search by display name…"
        autoComplete="off"
        autoFocus
        value={text}
        onChange={(event) => onTextChange(event.target.value)}
        data-testid="friends-search-input"
      />
      <div className="v-note friends-found" data-testid="friends-list-search" aria-live="polite">
        {search.kind === 'too-short' && <p>Type at least two characters to search.</p>}
        {search.kind === 'searching' && foundPlayers.length === 0 && <p>Searching…</p>}
        {search.kind === 'done' && foundPlayers.length === 0 && <p>No players match. Try a different name.</p>}
        {search.kind === 'failed' && (
          <Button size="small" onClick={retry} data-testid="friends-search-retry">
            Search again
          </Button>
        )}
        {haveSameName && (
          <p data-testid="friends-same-name">
            Several players have this name. To find the right one, ask your friend to press “Copy Invite Link” on this
            page, and paste the link here.
          </p>
        )}
        <ul className="player-rows">
          {foundPlayers.map((player) => (
            <PlayerRow key={player.authUserId} name={player.displayName} avatarUrl={player.avatarUrl}>
              <AddButton player={player} friendLists={friendLists} />
            </PlayerRow>
          ))}
        </ul>
        {foundPlayers.length === FRIENDS_SEARCH_LIMIT && !haveSameName && (
          <p>These are the first {FRIENDS_SEARCH_LIMIT} players. Type more of the name to find others.</p>
        )}
      </div>
    </Panel>
  )
}

function AddButton({ player: { authUserId }, friendLists }: { player: PlayerSearchResult; friendLists: FriendLists }) {
  const { runAction, isBusy } = friendLists
  const isFriendIn = ({ friends }: FriendsPageData) => friends.some(({ otherUserId }) => otherUserId === authUserId)
  const isSentIn = ({ outgoing }: FriendsPageData) => outgoing.some(({ toUserId }) => toUserId === authUserId)
  const isFriend = isFriendIn(friendLists)
  if (isFriend || isSentIn(friendLists)) return <RowButton isDone>{isFriend ? 'Friends' : 'Sent'}</RowButton>
  const key = `send:${authUserId}`
  const send = () =>
    runAction(
      key,
      () => sendFriendRequest(authUserId),
      (lists) => isFriendIn(lists) || isSentIn(lists),
    )
  return (
    <RowButton tone="green" busy={isBusy(key)} onClick={send}>
      Add
    </RowButton>
  )
}
