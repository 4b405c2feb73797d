import { useState } from 'react'
import type { ReferralStats } from '../../economy/referral/referralProcedures'
import { Button } from '../../shell/controls/Button'
import { HeroHead } from '../../shell/controls/HeroHead'
import { Notice } from '../../shell/controls/Notice'
import { FailedState } from '../../shell/controls/states'
import { Tabs } from '../../shell/controls/Tabs'
import { useTapPause } from '../../shell/hooks/useTapPause'
import { AddPlayers } from './AddPlayers'
import { FriendsTab } from './FriendsTab'
import { InviteCard } from './InviteCard'
import { RequestsTab } from './RequestsTab'
import type { FriendLists } from './useFriendLists'
import './FriendsHub.css'

type Tab = 'friends' | 'requests' | 'invite'

const TABS: Record<Tab, { name: string; title: string; line: string }> = {
  friends: {
    name: 'Friends',
    title: 'Your players',
    line: 'Invite a friend to a private table, accept incoming requests, or share your invite link.',
  },
  requests: {
    name: 'Requests',
    title: 'Pending invitations',
    line: 'Accept or decline incoming requests. Cancel any outgoing requests you no longer want.',
  },
  invite: {
    name: 'Invite',
    title: 'Bring friends to your table',
    line: 'Search for an existing Velmora 304 player or share your invite link with anyone — WhatsApp, SMS, Instagram, Telegram, any app on your phone.',
  },
}
const TAB_ORDER: readonly Tab[] = ['friends', 'requests', 'invite']

interface FriendsHubProps {
  friendLists: FriendLists
  referral: ReferralStats | null | undefined
  /** The player's name in invitations to the game. */
  playerName: string
}

export function FriendsHub({ friendLists, referral, playerName }: FriendsHubProps) {
  const [tab, setTab] = useState<Tab>('friends')
  const [searchedName, setSearchedName] = useState('')
  const { name, title, line } = TABS[tab]
  const { loaded, error, friends, incoming, outgoing, load } = friendLists
  const counts = { friends: friends.length, requests: incoming.length + outgoing.length, invite: null }
  /** Whether a tab is highlighted. Outgoing requests do not count, because they need no action by the player. */
  const isHighlighted = (id: Tab) => id === 'requests' && incoming.length > 0
  const openInvite = () => setTab('invite')
  const isLoading = !loaded && tab !== 'invite'
  // An error text above the lists moves their rows.
  const ignoreRepeatedTaps = useTapPause([error ? 'lower' : 'upper'])

  return (
    <div className="v-body friends-hub" data-tab={tab}>
      <div className="friends-head" data-testid="friends-design-header">
        <HeroHead align="start" eyebrow={`Discovery · ${name}`} title={title} aside={line} />
        <Tabs
          label="Friends"
          tabs={TAB_ORDER.map((id) => ({
            id,
            label: (
              <>
                {TABS[id].name}
                {counts[id] !== null && loaded && <b data-asked={isHighlighted(id) || undefined}>{counts[id]}</b>}
              </>
            ),
            testId: `friends-tab-${id}`,
          }))}
          selected={tab}
          onSelect={setTab}
        />
      </div>
      {error && !isLoading && (
        <Notice
          tone="danger"
          data-testid="friends-error"
          action={
            <Button size="small" onClick={load}>
              Retry
            </Button>
          }
        >
          {error}
        </Notice>
      )}
      <div className="friends-body" role="tabpanel" aria-label={name} onClickCapture={ignoreRepeatedTaps}>
        {error && isLoading ? (
          <FailedState text={error} onRetry={load} testId="friends-error" />
        ) : (
          <>
            {tab === 'friends' && <FriendsTab friendLists={friendLists} onInvite={openInvite} />}
            {tab === 'requests' && <RequestsTab friendLists={friendLists} onInvite={openInvite} />}
            {tab === 'invite' && (
              <div className="friends-columns friends-invite" data-testid="friends-invite-hub">
                <AddPlayers friendLists={friendLists} text={searchedName} onTextChange={setSearchedName} />
                <InviteCard playerName={playerName} referral={referral} />
              </div>
            )}
          </>
        )}
      </div>
    </div>
  )
}
