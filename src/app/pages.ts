import type { ComponentType } from 'react'
import { loadGameRoute } from './loadGameRoute'

/** One path, one page. A page without `load` is not built yet and shows itself so. */
export type PageRoute = { path: string; name: string; load?: () => Promise<ComponentType> }

export const MAIN_PAGES: readonly PageRoute[] = [
  {
    path: '/launch',
    name: 'Launch',
    load: () => import('./LaunchPage').then((m) => m.LaunchPage),
  },
  {
    path: '/signin',
    name: 'Sign in',
    load: () => import('../accounts/pages/SignInPage').then((m) => m.SignInPage),
  },
  { path: '/lobby', name: 'Lobby', load: () => import('../lobby/pages/LobbyPage').then((m) => m.LobbyPage) },
  {
    path: '/private-table',
    name: 'Private table',
    load: () => import('../online/pages/PrivateTablePage').then((m) => m.PrivateTablePage),
  },
  {
    path: '/private-room/:roomId',
    name: 'Waiting room',
    load: () => import('../online/pages/PrivateRoomWaitingPage').then((m) => m.PrivateRoomWaitingPage),
  },
  {
    path: '/profile',
    name: 'Profile',
    load: () => import('../accounts/pages/ProfilePage').then((m) => m.ProfilePage),
  },
  { path: '/friends', name: 'Friends', load: () => import('../social/pages/FriendsPage').then((m) => m.FriendsPage) },
  { path: '/decks', name: 'Decks', load: () => import('../economy/pages/DecksPage').then((m) => m.DecksPage) },
  {
    path: '/card-backs',
    name: 'Card backs',
    load: () => import('../economy/pages/CardBackShopPage').then((m) => m.CardBackShopPage),
  },
  {
    path: '/settings',
    name: 'Settings',
    load: () => import('../lobby/pages/SettingsPage').then((m) => m.SettingsPage),
  },
  {
    path: '/rules',
    name: 'Rules',
    load: () => import('../learn/pages/RulesPage').then((m) => m.RulesPage),
  },
  {
    path: '/learn-304',
    name: 'Learn 304',
    load: () => import('../learn/pages/Learn304Page').then((m) => m.Learn304Page),
  },
  {
    path: '/learn-304/tutorial',
    name: 'Tutorial',
    load: () => import('../learn/pages/Learn304TutorialPage').then((m) => m.Learn304TutorialPage),
  },
  {
    path: '/game',
    name: 'Play 304',
    load: loadGameRoute,
  },
  {
    path: '/progression',
    name: 'Progression',
    load: () => import('../economy/pages/ProgressionPage').then((m) => m.ProgressionPage),
  },
  {
    path: '/tournaments',
    name: 'Tournaments',
    load: () => import('../tournaments/pages/TournamentsPage').then((m) => m.TournamentsPage),
  },
  {
    path: '/leaderboards',
    name: 'Leaderboards',
    load: () => import('../social/pages/LeaderboardsPage').then((m) => m.LeaderboardsPage),
  },
  {
    path: '/clubs',
    name: 'Clubs',
    load: () => import('../social/pages/ClubsPage').then((m) => m.ClubsPage),
  },
  {
    path: '/ranked',
    name: 'Ranked',
    load: () => import('../social/pages/RankedPage').then((m) => m.RankedPage),
  },
  {
    path: '/r/:code',
    name: 'Invite',
    load: () => import('./pages/InviteCodeRedirect').then((m) => m.InviteCodeRedirect),
  },
  {
    path: '/proof/peek-mute',
    name: 'Peek and mute proof',
    load: () => import('../online/proof/ProofPeekMute').then((m) => m.ProofPeekMute),
  },
  {
    path: '/proof/invite-hold',
    name: 'Invite hold proof',
    load: () => import('../online/proof/ProofInviteHold').then((m) => m.ProofInviteHold),
  },
  {
    path: '/replays',
    name: 'Replays',
    load: () => import('../social/pages/ReplaysPage').then((m) => m.ReplaysPage),
  },
  {
    path: '/battle-pass',
    name: 'Season pass',
    load: () => import('../economy/pages/BattlePassPage').then((m) => m.BattlePassPage),
  },
  {
    path: '/events',
    name: 'Events',
    load: () => import('../tournaments/pages/EventsPage').then((m) => m.EventsPage),
  },
  {
    path: '/daily-spin',
    name: 'Daily wheel',
    load: () => import('../economy/pages/DailyRewardWheelPage').then((m) => m.DailyRewardWheelPage),
  },
  {
    path: '/trophies',
    name: 'Trophies',
    load: () => import('../economy/pages/TrophyCabinetPage').then((m) => m.TrophyCabinetPage),
  },
  {
    path: '/news',
    name: 'News',
    load: () => import('../learn/pages/NewsPage').then((m) => m.NewsPage),
  },
  {
    path: '/news/:slug',
    name: 'News',
    load: () => import('../learn/pages/NewsPostPage').then((m) => m.NewsPostPage),
  },
  {
    path: '/press',
    name: 'Press kit',
    load: () => import('../site/pages/PressKitPage').then((m) => m.PressKitPage),
  },
  {
    path: '/store',
    name: 'Store',
    load: () => import('../store/pages/StorePage').then((m) => m.StorePage),
  },
  {
    path: '/onboarding',
    name: 'First steps',
    load: () => import('../learn/pages/OnboardingPage').then((m) => m.OnboardingPage),
  },
  {
    path: '/play',
    name: 'Play as guest',
    load: () => import('../accounts/pages/GuestPlayPage').then((m) => m.GuestPlayPage),
  },
  {
    path: '/signin/phone',
    name: 'Phone sign-in',
    load: () => import('../accounts/pages/PhoneSignInPage').then((m) => m.PhoneSignInPage),
  },
  {
    path: '/match-summary',
    name: 'Match summary',
    load: () => import('../table/pages/MatchSummaryPage').then((m) => m.MatchSummaryPage),
  },
  {
    path: '/preview/premium-table',
    name: 'Table design preview',
    load: () => import('../cardart/pages/PhaseScrubberPage').then((m) => m.PhaseScrubberPage),
  },
  {
    path: '/preview/playtable',
    name: 'Table phases preview',
    load: () => import('../table/pages/PlayTablePreviewPage').then((m) => m.PlayTablePreviewPage),
  },
  {
    path: '/preview/card-back-showcase',
    name: 'Card backs and courts',
    load: () => import('../cardart/pages/CardBackShowcasePage').then((m) => m.CardBackShowcasePage),
  },
  {
    path: '/auth/native-callback',
    name: 'Return to the app',
    load: () => import('../accounts/pages/NativeOAuthBridgePage').then((m) => m.NativeOAuthBridgePage),
  },
  {
    path: '/legal/privacy',
    name: 'Privacy policy',
    load: () => import('../site/pages/PrivacyPolicyPage').then((m) => m.PrivacyPolicyPage),
  },
  {
    path: '/legal/terms',
    name: 'Terms of service',
    load: () => import('../site/pages/TermsOfServicePage').then((m) => m.TermsOfServicePage),
  },
  {
    path: '/legal/no-gambling',
    name: 'No gambling policy',
    load: () => import('../site/pages/NoGamblingPolicyPage').then((m) => m.NoGamblingPolicyPage),
  },
  {
    path: '/support',
    name: 'Support',
    load: () => import('../site/pages/SupportPage').then((m) => m.SupportPage),
  },
  {
    path: '/about',
    name: 'About',
    load: () => import('../site/pages/AboutPage').then((m) => m.AboutPage),
  },
  {
    path: '/zoze',
    name: 'Sarvel',
    load: () => import('../zoze/pages/ZozeLandingPage').then((m) => m.ZozeLandingPage),
  },
  {
    path: '/zoze/lobby',
    name: 'Sarvel lobby',
    load: () => import('../zoze/pages/ZozeLobbyPage').then((m) => m.ZozeLobbyPage),
  },
  {
    path: '/zoze/play',
    name: 'Play Sarvel',
    load: () => import('../zoze/pages/ZozeGamePage').then((m) => m.ZozeGamePage),
  },
  {
    path: '/zoze/match-summary',
    name: 'Sarvel result',
    load: () => import('../zoze/pages/ZozeMatchSummaryPage').then((m) => m.ZozeMatchSummaryPage),
  },
  {
    path: '/founder',
    name: 'Operator hub',
    load: () => import('../operator/pages/FounderHub').then((m) => m.FounderHub),
  },
  {
    path: '/founder/kpis',
    name: 'Key figures',
    load: () => import('../operator/pages/FounderKpisPage').then((m) => m.FounderKpisPage),
  },
  {
    path: '/founder/ads-ops',
    name: 'Ads console',
    load: () => import('../operator/pages/AdsOperatorConsole').then((m) => m.AdsOperatorConsole),
  },
  {
    path: '/founder/closed-testing',
    name: 'Closed testing',
    load: () => import('../operator/pages/ClosedTestingMonitorPage').then((m) => m.ClosedTestingMonitorPage),
  },
]

/** The pages of the 29 app, live where `kestaniRoutesEnabled` says so. */
export const KESTANI_PAGES: readonly PageRoute[] = [
  {
    path: '/kestani29',
    name: 'Kestani 29',
    load: () => import('../app29/pages/KestaniLandingPage').then((m) => m.KestaniLandingPage),
  },
  {
    path: '/kestani29/lobby',
    name: 'Kestani 29 lobby',
    load: () => import('../app29/pages/KestaniLobbyPage').then((m) => m.KestaniLobbyPage),
  },
  {
    path: '/kestani29/play',
    name: 'Play 29',
    load: () => import('../game29/pages/KestaniGamePage').then((m) => m.KestaniGamePage),
  },
  {
    path: '/kestani29/settings',
    name: 'Settings',
    load: () => import('../app29/pages/KestaniSettingsPage').then((m) => m.KestaniSettingsPage),
  },
  {
    path: '/kestani29/profile',
    name: 'Profile',
    load: () => import('../app29/pages/KestaniProfilePage').then((m) => m.KestaniProfilePage),
  },
  {
    path: '/kestani29/about',
    name: 'About',
    load: () => import('../app29/pages/KestaniAboutPage').then((m) => m.KestaniAboutPage),
  },
  {
    path: '/kestani29/rules',
    name: 'Rulebook',
    load: () => import('../app29/pages/KestaniRulesPage').then((m) => m.KestaniRulesPage),
  },
  {
    path: '/kestani29/match-summary',
    name: 'Match summary',
    load: () => import('../game29/pages/KestaniMatchSummaryPage').then((m) => m.KestaniMatchSummaryPage),
  },
  {
    path: '/kestani29/signin',
    name: 'Sign in',
    load: () => import('../app29/pages/KestaniSignInPage').then((m) => m.KestaniSignInPage),
  },
  {
    path: '/kestani29/phone-signin',
    name: 'Phone sign-in',
    load: () => import('../app29/pages/KestaniPhoneSignInPage').then((m) => m.KestaniPhoneSignInPage),
  },
  {
    path: '/kestani29/guest-play',
    name: 'Play as guest',
    load: () => import('../app29/pages/KestaniGuestPlayPage').then((m) => m.KestaniGuestPlayPage),
  },
  {
    path: '/kestani29/onboarding',
    name: 'First steps',
    load: () => import('../app29/pages/KestaniOnboardingPage').then((m) => m.KestaniOnboardingPage),
  },
  {
    path: '/kestani29/private-table',
    name: 'Private table',
    load: () => import('../app29/pages/KestaniPrivateTablePage').then((m) => m.KestaniPrivateTablePage),
  },
  {
    path: '/kestani29/private-room/:roomId',
    name: 'Waiting room',
    load: () => import('../app29/pages/KestaniPrivateRoomWaitingPage').then((m) => m.KestaniPrivateRoomWaitingPage),
  },
  {
    path: '/kestani29/replays',
    name: 'Replays',
    load: () => import('../app29/pages/KestaniReplaysPage').then((m) => m.KestaniReplaysPage),
  },
  {
    path: '/kestani29/learn',
    name: 'Learn 29',
    load: () => import('../app29/pages/KestaniLearnPage').then((m) => m.KestaniLearnPage),
  },
  {
    path: '/kestani29/learn/tutorial',
    name: 'Tutorial',
    load: () => import('../app29/pages/KestaniTutorialPage').then((m) => m.KestaniTutorialPage),
  },
  {
    path: '/kestani29/leaderboards',
    name: 'Leaderboards',
    load: () => import('../app29/pages/KestaniLeaderboardsPage').then((m) => m.KestaniLeaderboardsPage),
  },
  {
    path: '/kestani29/tournaments',
    name: 'Tournaments',
    load: () => import('../app29/pages/KestaniTournamentsPage').then((m) => m.KestaniTournamentsPage),
  },
  {
    path: '/kestani29/clubs',
    name: 'Clubs',
    load: () => import('../app29/pages/KestaniClubsPage').then((m) => m.KestaniClubsPage),
  },
  {
    path: '/kestani29/ranked',
    name: 'Ranked',
    load: () => import('../app29/pages/KestaniRankedPage').then((m) => m.KestaniRankedPage),
  },
  {
    path: '/kestani29/friends',
    name: 'Friends',
    load: () => import('../app29/pages/KestaniFriendsPage').then((m) => m.KestaniFriendsPage),
  },
  {
    path: '/kestani29/battle-pass',
    name: 'Season pass',
    load: () => import('../app29/pages/KestaniBattlePassPage').then((m) => m.KestaniBattlePassPage),
  },
  {
    path: '/kestani29/progression',
    name: 'Progression',
    load: () => import('../app29/pages/KestaniProgressionPage').then((m) => m.KestaniProgressionPage),
  },
  {
    path: '/kestani29/trophies',
    name: 'Trophies',
    load: () => import('../app29/pages/KestaniTrophiesPage').then((m) => m.KestaniTrophiesPage),
  },
  {
    path: '/kestani29/daily-spin',
    name: 'Daily wheel',
    load: () => import('../app29/pages/KestaniDailyWheelPage').then((m) => m.KestaniDailyWheelPage),
  },
  {
    path: '/kestani29/store',
    name: 'Store',
    load: () => import('../app29/pages/KestaniStorePage').then((m) => m.KestaniStorePage),
  },
  {
    path: '/kestani29/decks',
    name: 'Decks',
    load: () => import('../app29/pages/KestaniDecksPage').then((m) => m.KestaniDecksPage),
  },
  {
    path: '/kestani29/card-backs',
    name: 'Card backs',
    load: () => import('../app29/pages/KestaniCardBacksPage').then((m) => m.KestaniCardBacksPage),
  },
  {
    path: '/kestani29/events',
    name: 'Events',
    load: () => import('../app29/pages/KestaniEventsPage').then((m) => m.KestaniEventsPage),
  },
  {
    path: '/kestani29/support',
    name: 'Support',
    load: () => import('../app29/pages/KestaniSupportPage').then((m) => m.KestaniSupportPage),
  },
  {
    path: '/kestani29/news',
    name: 'News',
    load: () => import('../app29/pages/KestaniNewsPage').then((m) => m.KestaniNewsPage),
  },
  {
    path: '/kestani29/press-kit',
    name: 'Press kit',
    load: () => import('../app29/pages/KestaniPressKitPage').then((m) => m.KestaniPressKitPage),
  },
  {
    path: '/kestani29/legal/privacy',
    name: 'Privacy policy',
    load: () => import('../app29/pages/KestaniPrivacyPage').then((m) => m.KestaniPrivacyPage),
  },
  {
    path: '/kestani29/legal/terms',
    name: 'Terms of service',
    load: () => import('../app29/pages/KestaniTermsPage').then((m) => m.KestaniTermsPage),
  },
  {
    path: '/kestani29/legal/no-gambling',
    name: 'No gambling policy',
    load: () => import('../app29/pages/KestaniNoGamblingPage').then((m) => m.KestaniNoGamblingPage),
  },
]

export const isBuilt = (path: string): boolean =>
  MAIN_PAGES.concat(KESTANI_PAGES).some((page) => page.path === path && page.load !== undefined)
