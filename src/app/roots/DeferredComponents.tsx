/*
 * Collects components that sit beside the current page and passes them as one list to
 * `withErrorBoundaries`. `RootComponents` imports this module dynamically once `firstPageRendered`
 * has resolved, so a static import from code that runs at the start would pull the whole list into
 * the first download. The components get no props from here and find the player, the route and the
 * product themselves.
 */
import { AccountNoticeBar } from '../../accounts/session/AccountNoticeBar'
import { TierPromotionCinematic } from '../../accounts/tiers/TierPromotionCinematic'
import { AchievementToastStack } from '../../economy/trophies/AchievementToastStack'
import { KestaniMatchReporter } from '../../game29/handOff/KestaniMatchReporter'
import { FirstMatchCoach } from '../../learn/firstMatch/FirstMatchCoach'
import { PushTokenSync } from '../../lobby/notifications/PushTokenSync'
import { FriendInviteToastStack } from '../../social/inviteToasts/FriendInviteToastStack'
import { PresenceSync } from '../../social/presence/PresenceSync'
import { InstallOffer } from './InstallOffer'
import { MissedMatchResults } from './MissedMatchResults'
import { OnboardingServerSync } from './OnboardingServerSync'
import { PublicNameQuestion } from './PublicNameQuestion'
import { ReferralCodeSync } from './ReferralCodeSync'
import { RoutePreloader } from './RoutePreloader'
import { TableWarmUp } from './TableWarmUp'
import { withErrorBoundaries } from './withErrorBoundaries'

/**
 * On a first visit to `/lobby`, `TableWarmUp` starts after 1500 ms and `RoutePreloader` after 4000
 * ms, so their delays, not their places here, put the table first.
 */
const DEFERRED_COMPONENTS = [
  OnboardingServerSync,
  ReferralCodeSync,
  PresenceSync,
  PushTokenSync,
  AccountNoticeBar,
  PublicNameQuestion,
  InstallOffer,
  AchievementToastStack,
  TierPromotionCinematic,
  MissedMatchResults,
  KestaniMatchReporter,
  FriendInviteToastStack,
  FirstMatchCoach,
  TableWarmUp,
  RoutePreloader,
]

/** Components that exist on every page during the whole visit. They are loaded after the first page has rendered. */
export const DeferredComponents = () => withErrorBoundaries(DEFERRED_COMPONENTS)
