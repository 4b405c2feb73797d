/*
 * Collects components that live beside the page and hands them to `guarded` as one list. They
 * receive no props from here, so each reads what it needs itself. `MatchNews`, for example,
 * follows the route and renders nothing while the query contains `join`, whereas `DeckPreparation`
 * and `WayPreparation` never render anything and only start timers that load code.
 */
import { AccountNoticeBar } from '../../accounts/session/AccountNoticeBar'
import { TierPromotionCinematic } from '../../accounts/tiers/TierPromotionCinematic'
import { AchievementToastStack } from '../../economy/trophies/AchievementToastStack'
import { KestaniMatchReporter } from '../../game29/handOff/KestaniMatchReporter'
import { FirstMatchCoach } from '../../learn/firstMatch/FirstMatchCoach'
import { NotificationKeeper } from '../../lobby/notifications/NotificationKeeper'
import { CookieConsent } from '../../shell/overlays/CookieConsent'
import { FriendInviteToastStack } from '../../social/inviteToasts/FriendInviteToastStack'
import { PresenceKeeper } from '../../social/presence/PresenceKeeper'
import { DeckPreparation } from './DeckPreparation'
import { guarded } from './guarded'
import { InstallOffer } from './InstallOffer'
import { MatchNews } from './MatchNews'
import { OnboardingServerSync } from './OnboardingServerSync'
import { WayPreparation } from './WayPreparation'

/**
 * On `/lobby`, `DeckPreparation` begins with the cards and the table after 1500 ms, and
 * `WayPreparation` requests the home page after 4000 ms.
 */
const ROOTS = [
  OnboardingServerSync,
  PresenceKeeper,
  NotificationKeeper,
  AccountNoticeBar,
  CookieConsent,
  InstallOffer,
  AchievementToastStack,
  TierPromotionCinematic,
  MatchNews,
  KestaniMatchReporter,
  FriendInviteToastStack,
  FirstMatchCoach,
  DeckPreparation,
  WayPreparation,
]

/** Components that exist during the whole visit, above the current page. Loaded after the first page has rendered. */
export const RootsAfterPage = () => guarded(ROOTS)
