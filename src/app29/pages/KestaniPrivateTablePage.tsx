/*
 * Announces private tables under two tabs, Create and Join, and offers an invitation to the game
 * instead. The selected tab is the only state: it picks the banner, title and text from COPY,
 * while the invitation in the footer stays the same on both tabs.
 */
import { useState } from 'react'
import { usePlayer } from '../../economy/player/usePlayer'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Banner } from '../../shell/controls/Banner'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { Tabs } from '../../shell/controls/Tabs'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { AppInviteShareRow } from '../../social/appInvite/AppInviteShareRow'
import { ComingSoon } from '../comingSoon/ComingSoon'
import './KestaniPrivateTablePage.css'

/**
 * "as const" keeps the ids as the literals "create" and "join" instead of plain strings, so that
 * the compiler can match them with the keys of COPY.
 */
const TABS = [
  { id: 'create', label: 'Create', testId: 'kestani29-pt-tab-create' },
  { id: 'join', label: 'Join', testId: 'kestani29-pt-tab-join' },
] as const

/**
 * The keys are the tab ids. A new tab needs an entry here as well, because the page looks up its
 * texts by id.
 */
const COPY = {
  create: {
    banner: 'Create Table',
    title: 'Private rooms coming soon',
    text: 'Hosting a private Kestani 29 table is coming soon. Quick Play vs. bots is live today — every hand still follows the certified 29-point ruleset (J = 3, 9 = 2, A = 1, 10 = 1) and the partner with the highest bid picks the trump.',
  },
  join: {
    banner: 'Join Table',
    title: 'Join rooms coming soon',
    text: 'Joining a private Kestani 29 table via room code is coming soon. In the meantime, Quick Play vs. bots is live and follows the same certified ruleset.',
  },
}

/** Announces private tables, which are not available yet. Meanwhile, players can invite friends to the game itself. */
export function KestaniPrivateTablePage() {
  const [tab, setTab] = useState<keyof typeof COPY>('create')
  // The balance appears for members only, and only once it is not null. The explicit comparison
  // with null matters: a member with 0 coins still sees the balance, which a plain truth test
  // would hide.
  const { identity, coins } = usePlayer()
  const { banner, title, text } = COPY[tab]
  return (
    <KestaniHubFrame page="privateTable">
      <div className="v-body k29-pt-page" data-testid="kestani29-pt-page">
        <p className="k29-notice" data-testid="kestani29-pt-tagline">
          <i>Invite three partners to a private Kestani 29 table.</i> <Bn>শীঘ্রই আসছে</Bn>
        </p>
        <Tabs label="Private Table tabs" tabs={TABS} selected={tab} onSelect={setTab} />
        <Banner level={3} data-testid="kestani29-pt-banner">
          {banner}
        </Banner>
        <ComingSoon
          code="pt"
          testId={`kestani29-pt-empty-${tab}`}
          title={title}
          nextSteps={['quickplay', 'lobby']}
          footer={
            <div className="k29-pt-invite">
              <Eyebrow>Invite friends to Kestani 29</Eyebrow>
              <AppInviteShareRow variant="compact" heading="" testId="kestani29-pt-invite-share" gameId="kestani29" />
              {identity.kind === 'member' && coins !== null && <p>Your balance: ⊛ {formatLocalCount(coins)} Coins</p>}
            </div>
          }
        >
          {text}
        </ComingSoon>
      </div>
    </KestaniHubFrame>
  )
}
