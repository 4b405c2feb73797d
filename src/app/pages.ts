import type { ComponentType } from 'react'
import { loadGameRoute } from './loadGameRoute'
import { loadKestaniGame, loadKestaniSummary, loadMatchSummary, loadZozeGame, loadZozeSummary } from './loadPages'

/** A path and the function that loads the code of its page. */
export type PageRoute = { path: string; load: () => Promise<ComponentType> }

export const MAIN_PAGES: readonly PageRoute[] = [
  {
    path: '/launch',
    load: () => import('./LaunchPage').then((m) => m.LaunchPage),
  },
  {
    path: '/signin',
    load: () => import('../accounts/pages/SignInPage').then((m) => m.SignInPage),
  },
  { path: '/lobby', load: () => import('../lobby/pages/LobbyPage').then((m) => m.LobbyPage) },
  {
    path: '/private-table',
    load: () => import('../online/pages/PrivateTablePage').then((m) => m.PrivateTablePage),
  },
  {
    path: '/private-room/:roomId',
    load: () => import('../online/pages/PrivateRoomWaitingPage').then((m) => m.PrivateRoomWaitingPage),
  },
  {
    path: '/profile',
    load: () => import('../accounts/pages/ProfilePage').then((m) => m.ProfilePage),
  },
  { path: '/friends', load: () => import('../social/pages/FriendsPage').then((m) => m.FriendsPage) },
  { path: '/decks', load: () => import('../economy/pages/DecksPage').then((m) => m.DecksPage) },
  {
    path: '/card-backs',
    load: () => import('../economy/pages/CardBackShopPage').then((m) => m.CardBackShopPage),
  },
  {
    path: '/settings',
    load: () => import('../lobby/pages/SettingsPage').then((m) => m.SettingsPage),
  },
  {
    path: '/rules',
    load: () => import('../learn/pages/RulesPage').then((m) => m.RulesPage),
  },
  {
    path: '/learn-304',
    load: () => import('../learn/pages/Learn304Page').then((m) => m.Learn304Page),
  },
  {
    path: '/learn-304/tutorial',
    load: () => import('../learn/pages/Learn304TutorialPage').then((m) => m.Learn304TutorialPage),
  },
  {
    path: '/game',
    load: loadGameRoute,
  },
  {
    path: '/progression',
    load: () => import('../economy/pages/ProgressionPage').then((m) => m.ProgressionPage),
  },
  {
    path: '/tournaments',
    load: () => import('../tournaments/pages/TournamentsPage').then((m) => m.TournamentsPage),
  },
  {
    path: '/leaderboards',
    load: () => import('../social/pages/LeaderboardsPage').then((m) => m.LeaderboardsPage),
  },
  {
    path: '/clubs',
    load: () => import('../social/pages/ClubsPage').then((m) => m.ClubsPage),
  },
  {
    path: '/ranked',
    load: () => import('../social/pages/RankedPage').then((m) => m.RankedPage),
  },
  {
    path: '/r/:code',
    load: () => import('./pages/InviteCodeRedirect').then((m) => m.InviteCodeRedirect),
  },
  {
    path: '/proof/peek-mute',
    load: () => import('../online/pages/ProofPeekMute').then((m) => m.ProofPeekMute),
  },
  {
    path: '/proof/invite-hold',
    load: () => import('../online/pages/ProofInviteHold').then((m) => m.ProofInviteHold),
  },
  {
    path: '/replays',
    load: () => import('../social/pages/ReplaysPage').then((m) => m.ReplaysPage),
  },
  {
    path: '/battle-pass',
    load: () => import('../economy/pages/BattlePassPage').then((m) => m.BattlePassPage),
  },
  {
    path: '/events',
    load: () => import('../tournaments/pages/EventsPage').then((m) => m.EventsPage),
  },
  {
    path: '/daily-spin',
    load: () => import('../economy/pages/DailyRewardWheelPage').then((m) => m.DailyRewardWheelPage),
  },
  {
    path: '/trophies',
    load: () => import('../economy/pages/TrophyCabinetPage').then((m) => m.TrophyCabinetPage),
  },
  {
    path: '/news',
    load: () => import('../learn/pages/NewsPage').then((m) => m.NewsPage),
  },
  {
    path: '/news/:slug',
    load: () => import('../learn/pages/NewsPostPage').then((m) => m.NewsPostPage),
  },
  {
    path: '/press',
    load: () => import('../site/pages/PressKitPage').then((m) => m.PressKitPage),
  },
  {
    path: '/store',
    load: () => import('../store/pages/StorePage').then((m) => m.StorePage),
  },
  {
    path: '/onboarding',
    load: () => import('../learn/pages/OnboardingPage').then((m) => m.OnboardingPage),
  },
  {
    path: '/play',
    load: () => import('../accounts/pages/GuestPlayPage').then((m) => m.GuestPlayPage),
  },
  {
    path: '/signin/phone',
    load: () => import('../accounts/pages/PhoneSignInPage').then((m) => m.PhoneSignInPage),
  },
  {
    path: '/match-summary',
    load: loadMatchSummary,
  },
  {
    path: '/preview/premium-table',
    load: () => import('../cardart/pages/PhaseScrubberPage').then((m) => m.PhaseScrubberPage),
  },
  {
    path: '/preview/playtable',
    load: () => import('../table/pages/PlayTablePreviewPage').then((m) => m.PlayTablePreviewPage),
  },
  {
    path: '/preview/card-back-showcase',
    load: () => import('../cardart/pages/CardBackShowcasePage').then((m) => m.CardBackShowcasePage),
  },
  {
    path: '/auth/native-callback',
    load: () => import('../accounts/pages/NativeOAuthBridgePage').then((m) => m.NativeOAuthBridgePage),
  },
  {
    path: '/legal/privacy',
    load: () => import('../site/pages/PrivacyPolicyPage').then((m) => m.PrivacyPolicyPage),
  },
  {
    path: '/legal/terms',
    load: () => import('../site/pages/TermsOfServicePage').then((m) => m.TermsOfServicePage),
  },
  {
    path: '/legal/no-gambling',
    load: () => import('../site/pages/NoGamblingPolicyPage').then((m) => m.NoGamblingPolicyPage),
  },
  {
    path: '/support',
    load: () => import('../site/pages/SupportPage').then((m) => m.SupportPage),
  },
  {
    path: '/about',
    load: () => import('../site/pages/AboutPage').then((m) => m.AboutPage),
  },
  {
    path: '/zoze',
    load: () => import('../zoze/pages/ZozeLandingPage').then((m) => m.ZozeLandingPage),
  },
  {
    path: '/zoze/lobby',
    load: () => import('../zoze/pages/ZozeLobbyPage').then((m) => m.ZozeLobbyPage),
  },
  {
    path: '/zoze/play',
    load: loadZozeGame,
  },
  {
    path: '/zoze/match-summary',
    load: loadZozeSummary,
  },
  {
    path: '/founder',
    load: () => import('../operator/pages/FounderHub').then((m) => m.FounderHub),
  },
  {
    path: '/founder/kpis',
    load: () => import('../operator/pages/FounderKpisPage').then((m) => m.FounderKpisPage),
  },
  {
    path: '/founder/ads-ops',
    load: () => import('../operator/pages/AdsOperatorConsole').then((m) => m.AdsOperatorConsole),
  },
  {
    path: '/founder/closed-testing',
    load: () => import('../operator/pages/ClosedTestingMonitorPage').then((m) => m.ClosedTestingMonitorPage),
  },
]

/** Pages of Kestani 29, available if `kestaniRoutesEnabled` is true. */
export const KESTANI_PAGES: readonly PageRoute[] = [
  {
    path: '/kestani29',
    load: () => import('../app29/pages/KestaniLandingPage').then((m) => m.KestaniLandingPage),
  },
  {
    path: '/kestani29/lobby',
    load: () => import('../app29/pages/KestaniLobbyPage').then((m) => m.KestaniLobbyPage),
  },
  {
    path: '/kestani29/play',
    load: loadKestaniGame,
  },
  {
    path: '/kestani29/settings',
    load: () => import('../app29/pages/KestaniSettingsPage').then((m) => m.KestaniSettingsPage),
  },
  {
    path: '/kestani29/profile',
    load: () => import('../app29/pages/KestaniProfilePage').then((m) => m.KestaniProfilePage),
  },
  {
    path: '/kestani29/about',
    load: () => import('../app29/pages/KestaniAboutPage').then((m) => m.KestaniAboutPage),
  },
  {
    path: '/kestani29/rules',
    load: () => import('../app29/pages/KestaniRulesPage').then((m) => m.KestaniRulesPage),
  },
  {
    path: '/kestani29/match-summary',
    load: loadKestaniSummary,
  },
  {
    path: '/kestani29/signin',
    load: () => import('../app29/pages/KestaniSignInPage').then((m) => m.KestaniSignInPage),
  },
  {
    path: '/kestani29/phone-signin',
    load: () => import('../app29/pages/KestaniPhoneSignInPage').then((m) => m.KestaniPhoneSignInPage),
  },
  {
    path: '/kestani29/guest-play',
    load: () => import('../app29/pages/KestaniGuestPlayPage').then((m) => m.KestaniGuestPlayPage),
  },
  {
    path: '/kestani29/onboarding',
    load: () => import('../app29/pages/KestaniOnboardingPage').then((m) => m.KestaniOnboardingPage),
  },
  {
    path: '/kestani29/private-table',
    load: () => import('../app29/pages/KestaniPrivateTablePage').then((m) => m.KestaniPrivateTablePage),
  },
  {
    path: '/kestani29/private-room/:roomId',
    load: () => import('../app29/pages/KestaniPrivateRoomWaitingPage').then((m) => m.KestaniPrivateRoomWaitingPage),
  },
  {
    path: '/kestani29/replays',
    load: () => import('../app29/pages/KestaniReplaysPage').then((m) => m.KestaniReplaysPage),
  },
  {
    path: '/kestani29/learn',
    load: () => import('../app29/pages/KestaniLearnPage').then((m) => m.KestaniLearnPage),
  },
  {
    path: '/kestani29/learn/tutorial',
    load: () => import('../app29/pages/KestaniTutorialPage').then((m) => m.KestaniTutorialPage),
  },
  {
    path: '/kestani29/leaderboards',
    load: () => import('../app29/pages/KestaniLeaderboardsPage').then((m) => m.KestaniLeaderboardsPage),
  },
  {
    path: '/kestani29/tournaments',
    load: () => import('../app29/pages/KestaniTournamentsPage').then((m) => m.KestaniTournamentsPage),
  },
  {
    path: '/kestani29/clubs',
    load: () => import('../app29/pages/KestaniClubsPage').then((m) => m.KestaniClubsPage),
  },
  {
    path: '/kestani29/ranked',
    load: () => import('../app29/pages/KestaniRankedPage').then((m) => m.KestaniRankedPage),
  },
  {
    path: '/kestani29/friends',
    load: () => import('../app29/pages/KestaniFriendsPage').then((m) => m.KestaniFriendsPage),
  },
  {
    path: '/kestani29/battle-pass',
    load: () => import('../app29/pages/KestaniBattlePassPage').then((m) => m.KestaniBattlePassPage),
  },
  {
    path: '/kestani29/progression',
    load: () => import('../app29/pages/KestaniProgressionPage').then((m) => m.KestaniProgressionPage),
  },
  {
    path: '/kestani29/trophies',
    load: () => import('../app29/pages/KestaniTrophiesPage').then((m) => m.KestaniTrophiesPage),
  },
  {
    path: '/kestani29/daily-spin',
    load: () => import('../app29/pages/KestaniDailyWheelPage').then((m) => m.KestaniDailyWheelPage),
  },
  {
    path: '/kestani29/store',
    load: () => import('../app29/pages/KestaniStorePage').then((m) => m.KestaniStorePage),
  },
  {
    path: '/kestani29/decks',
    load: () => import('../app29/pages/KestaniDecksPage').then((m) => m.KestaniDecksPage),
  },
  {
    path: '/kestani29/card-backs',
    load: () => import('../app29/pages/KestaniCardBacksPage').then((m) => m.KestaniCardBacksPage),
  },
  {
    path: '/kestani29/events',
    load: () => import('../app29/pages/KestaniEventsPage').then((m) => m.KestaniEventsPage),
  },
  {
    path: '/kestani29/support',
    load: () => import('../app29/pages/KestaniSupportPage').then((m) => m.KestaniSupportPage),
  },
  {
    path: '/kestani29/news',
    load: () => import('../app29/pages/KestaniNewsPage').then((m) => m.KestaniNewsPage),
  },
  {
    path: '/kestani29/press-kit',
    load: () => import('../app29/pages/KestaniPressKitPage').then((m) => m.KestaniPressKitPage),
  },
  {
    path: '/kestani29/legal/privacy',
    load: () => import('../app29/pages/KestaniPrivacyPage').then((m) => m.KestaniPrivacyPage),
  },
  {
    path: '/kestani29/legal/terms',
    load: () => import('../app29/pages/KestaniTermsPage').then((m) => m.KestaniTermsPage),
  },
  {
    path: '/kestani29/legal/no-gambling',
    load: () => import('../app29/pages/KestaniNoGamblingPage').then((m) => m.KestaniNoGamblingPage),
  },
]
