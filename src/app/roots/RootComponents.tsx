import type { ComponentType } from 'react'
import { AccountNoticeBar } from '../../accounts/session/AccountNoticeBar'
import { TierPromotionCinematic } from '../../accounts/tiers/TierPromotionCinematic'
import { AchievementToastStack } from '../../economy/trophies/AchievementToastStack'
import { FirstMatchCoach } from '../../learn/firstMatch/FirstMatchCoach'
import { NotificationKeeper } from '../../lobby/notifications/NotificationKeeper'
import { BootSplash } from '../../shell/overlays/BootSplash'
import { CookieConsent } from '../../shell/overlays/CookieConsent'
import { InstallPrompt } from '../../shell/overlays/InstallPrompt'
import { OrientationGate } from '../../shell/overlays/OrientationGate'
import { FriendInviteToastStack } from '../../social/inviteToasts/FriendInviteToastStack'
import { PresenceKeeper } from '../../social/presence/PresenceKeeper'
import { CrashGuard } from '../CrashGuard'
import { BodyRouteClassSync } from './BodyRouteClassSync'
import { DeckPreparation } from './DeckPreparation'
import { FirstSigninTracker } from './FirstSigninTracker'
import { InviteDeepLinkListener } from './InviteDeepLinkListener'
import { OnboardingServerSync } from './OnboardingServerSync'

/** What lives as long as the visit, beside whichever page is open. */
const BEFORE_PAGE = [
  BootSplash,
  OrientationGate,
  BodyRouteClassSync,
  FirstSigninTracker,
  OnboardingServerSync,
  InviteDeepLinkListener,
  NotificationKeeper,
  PresenceKeeper,
]
const AFTER_PAGE = [
  AccountNoticeBar,
  CookieConsent,
  InstallPrompt,
  AchievementToastStack,
  TierPromotionCinematic,
  FriendInviteToastStack,
  FirstMatchCoach,
  DeckPreparation,
]

/** One that breaks goes away alone; the page stays. */
const guarded = (roots: ComponentType[]) =>
  roots.map((Root, place) => (
    <CrashGuard key={place}>
      <Root />
    </CrashGuard>
  ))

export const RootsBeforePage = () => guarded(BEFORE_PAGE)
export const RootsAfterPage = () => guarded(AFTER_PAGE)
