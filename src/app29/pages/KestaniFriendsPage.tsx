import { ownerId } from '../../accounts/session/playerIdentity'
import { usePlayer } from '../../economy/player/usePlayer'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { AppInviteShareRow } from '../../social/appInvite/AppInviteShareRow'
import { type KestaniHubCard, KestaniHubCardGrid } from '../frame/KestaniHubCardGrid'

const KESTANI_FRIENDS_CARDS: readonly KestaniHubCard[] = [
  {
    id: 'circle',
    label: 'My Circle',
    bengali: 'আমার বৃত্ত',
    glyph: '♛',
    blurb: 'Your private Kestani 29 partnership pool — captains, regulars, rivals.',
    empty: 'Sit a Kestani 29 mehfil to start your circle — কেস্তানি ২৯-এ আপনার বৃত্ত গড়ুন.',
  },
  {
    id: 'recent',
    label: 'Recently Played',
    bengali: 'সাম্প্রতিক',
    glyph: '✦',
    blurb: 'Players you sat across from in your last Kestani 29 mehfils.',
    empty: 'Coming soon.',
  },
  {
    id: 'invite',
    label: 'Invite',
    bengali: 'আমন্ত্রণ',
    glyph: '❖',
    blurb: 'Bring a friend to the Bengali partnership table — Royal Jot awaits.',
  },
]

/** Describes the planned friends list, and has buttons to invite friends. */
export function KestaniFriendsPage() {
  const { identity, name } = usePlayer()
  return (
    <KestaniHubFrame page="friends">
      <KestaniHubCardGrid
        code="fr"
        page="friends"
        title="Kestani 29 Friends"
        bengali="কেস্তানি ২৯ — বন্ধুদের সাথে"
        copy={
          <span data-testid="kestani29-fr-greeting">
            {ownerId(identity) ? (
              <>
                <span translate="no">{name}</span> — invite your partnership to the Bengali table.
              </>
            ) : (
              'Sign in to bring your circle to the Bengali partnership table.'
            )}
          </span>
        }
        cards={KESTANI_FRIENDS_CARDS}
        replacements={{
          invite: (
            <AppInviteShareRow variant="compact" heading="" testId="kestani29-fr-invite-share-row" gameId="kestani29" />
          ),
        }}
      />
    </KestaniHubFrame>
  )
}
