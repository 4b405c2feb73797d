import { type ReactNode, useEffect } from 'react'
import { usePlayer } from '../../economy/player/usePlayer'
import { progressionActions } from '../../economy/progression/progressionActions'
import { useEarnedTitles } from '../../economy/progression/useEarnedTitles'
import { useEquippedCosmetics } from '../../economy/progression/useEquippedCosmetics'
import { WalletStrip } from '../../economy/wallet/WalletStrip'
import { readPlayerCountry } from '../../lobby/country/playerCountry'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Button } from '../../shell/controls/Button'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { AppInviteShareRow } from '../../social/appInvite/AppInviteShareRow'
import { levelProgress } from '../career/levels'
import { ProfilePhotoDialogs } from '../photo/ProfilePhotoDialogs'
import { useProfilePhotoEditor } from '../photo/useProfilePhotoEditor'
import { AchievementsSection } from '../profile/AchievementsSection'
import { IdentitySection } from '../profile/IdentitySection'
import { InviteSection } from '../profile/InviteSection'
import { MatchesSection } from '../profile/MatchesSection'
import { PlayerIdentityHero } from '../profile/PlayerIdentityHero'
import { ProfileHub } from '../profile/ProfileHub'
import { PROFILE_SECTIONS, type ProfileSectionId } from '../profile/profileSections'
import { StatsSection } from '../profile/StatsSection'
import { useFocusOnMount } from '../profile/useFocusOnMount'
import { useDisplayedUser } from '../session/playerIdentity'
import { useAuth } from '../session/useAuth'
import { TierPromotionWatcher } from '../tiers/TierPromotionWatcher'
import './ProfilePage.css'

const MATCH_HISTORY_PROPS = {
  copy: {
    emptyText: 'No matches yet. Your most recent results will appear here once you finish a match.',
    guest:
      'your matches are kept on this device only. With an account, coins, level, matches and wins are counted on every device.',
  },
  testIds: {
    heading: 'pp-section-banner-matches',
    matches: 'profile-matches-grid',
    ghosts: 'profile-matches-ghost-grid',
  },
}

/** The player's own profile: an overview and five sections. */
export function ProfilePage() {
  const { openId, lastId, open, close } = useOpenPart<ProfileSectionId>()
  const section = PROFILE_SECTIONS.find(({ id }) => id === openId)

  const auth = useAuth()
  const user = useDisplayedUser()
  const { name, guestId, wallet, photo: storedPhoto } = usePlayer()
  const { economyEnabled } = wallet
  const progress = wallet.xp === null ? null : levelProgress(wallet.xp)
  const level = progress?.level ?? null
  const xpProgress01 = progress?.progress01 ?? 0

  const photo = useProfilePhotoEditor(name)
  const equipped = useEquippedCosmetics()
  const titles = useEarnedTitles()
  const newPhoto = photo.state.previewUrl
  const photoUrl = newPhoto ?? equipped.avatarUrl ?? storedPhoto
  // A newly saved photo replaces an equipped avatar, which would otherwise hide the photo.
  const isPhotoSaved = photo.state.phase === 'success'
  useEffect(() => {
    if (isPhotoSaved) progressionActions.selectItem('avatar_guest')
  }, [isPhotoSaved])

  const sections: Record<ProfileSectionId, ReactNode> = {
    identity: (
      <IdentitySection
        user={user}
        guestId={guestId}
        displayName={name}
        country={readPlayerCountry()?.name}
        level={level}
        xpProgress01={xpProgress01}
        photoUrl={photoUrl}
        photo={photo}
        equipped={equipped}
      />
    ),
    stats: (
      <StatsSection
        economyEnabled={economyEnabled}
        progress={progress}
        wallet={<WalletStrip wallet={wallet} variant="card" />}
      />
    ),
    invite: (
      <InviteSection>
        <AppInviteShareRow variant="compact" testId="profile-app-invite-share" />
      </InviteSection>
    ),
    achievements: <AchievementsSection />,
    matches: <MatchesSection isGuest={!user} {...MATCH_HISTORY_PROPS} />,
  }

  return (
    <>
      <PremiumPageShell
        title={section?.title ?? 'Profile'}
        subtitle={section ? `${section.title} section` : user ? 'Signed in' : 'Guest'}
        backTo="/lobby"
        noScroll
        hasBottomDock={!section}
        testId="profile-page"
      >
        {section ? (
          <div className="profile-detail">
            <BackToOverview onBack={close} />
            {economyEnabled && level !== null && auth.status !== 'loading' && (
              <TierPromotionWatcher level={level} playerId={user?.id ?? guestId} />
            )}
            <LandscapePages
              chromeless
              totalLabel="Profile"
              testId="profile-pager"
              controlledIndex={PROFILE_SECTIONS.indexOf(section)}
            >
              {PROFILE_SECTIONS.map(({ id }) => (
                <LandscapePage key={id} testId={`profile-page-${id}`}>
                  {sections[id]}
                </LandscapePage>
              ))}
            </LandscapePages>
          </div>
        ) : (
          <div className="v-body profile-overview">
            <PlayerIdentityHero
              displayName={name}
              level={level}
              xpProgress01={xpProgress01}
              avatarUrl={photoUrl}
              frame={equipped.frame}
              titles={titles}
            />
            <ProfileHub onOpen={open} cameFrom={lastId} />
          </div>
        )}
      </PremiumPageShell>
      {!section && <PremiumBottomDock activeRoute="/profile" testId="profile-premium-dock" />}
      <ProfilePhotoDialogs photo={photo} storedUrl={storedPhoto} />
    </>
  )
}

const BackToOverview = ({ onBack }: { onBack: () => void }) => (
  <Button
    ref={useFocusOnMount<HTMLButtonElement>()}
    size="small"
    className="profile-detail-back"
    data-testid="profile-detail-back"
    aria-label="Back to profile overview"
    onClick={onBack}
  >
    ← All Sections
  </Button>
)
