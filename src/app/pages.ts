/*
 * Connects URL paths with page components whose code is imported on demand. Two lists hold the
 * pages by path pattern, and `pageOf` chooses from them, from the landing page and from the online
 * table. The imports are passed as functions, which leaves it to `lazyComponent` when a download
 * starts. Pages for a match on this device are bundled with the summary that follows them. The
 * keys of the lists are also used for matching URLs and for tab titles, so a renamed path has to
 * change there and in the product's routes too.
 */
import type { ComponentType } from 'react'
import { type LazyComponent, lazyComponent as page } from '../shell/controls/lazyComponent'
import { parseRoomQuery } from './parseRoomQuery'

/**
 * Both lists and `pageOf` use this one type, so a caller can handle a page without knowing which
 * it is. Its `load` returns a promise that can reject: `matchPage` passes the failure on, whereas
 * `preloadPage` swallows it.
 */
export type LazyPage = LazyComponent<object>

/**
 * One object serves two places: it is the page at `/match-summary`, and `/game` loads it in
 * advance. The summary constants must stay above the lists, because `matchPage` receives them
 * while the lists are being built, and a `const` can't be read before its declaration has run.
 */
const MATCH_SUMMARY = page(() => import('../table/pages/MatchSummaryPage').then((m) => m.MatchSummaryPage))
/**
 * Shared by `/kestani29/play` and `/kestani29/match-summary`. As with the other pages, `then`
 * picks the component out of the module, because `page` expects a promise of the component itself.
 * The page modules therefore need a named export, not a default one, and renaming it must be
 * repeated here.
 */
const KESTANI_SUMMARY = page(() =>
  import('../game29/pages/KestaniMatchSummaryPage').then((m) => m.KestaniMatchSummaryPage),
)
/**
 * Shared by `/zoze/play` and `/zoze/match-summary`. A new game with its own summary needs the same
 * pair of entries; with a plain `page` for the match, the summary would not be requested until it
 * is needed.
 */
const ZOZE_SUMMARY = page(() => import('../zoze/pages/ZozeMatchSummaryPage').then((m) => m.ZozeMatchSummaryPage))

/**
 * A match on this device, which is loaded together with its summary. It must also reach the summary if the connection
 * is lost or a new release replaces the files in the meantime.
 */
const matchPage = (fetch: () => Promise<ComponentType>, summary: LazyPage) =>
  page(async () => {
    // Both downloads start together, so the wait is that of the slower one: 200 ms and 300 ms take
    // 300 ms, not 500 ms. `Promise.all` rejects if either fails. If the code of `/game` arrives
    // but that of its summary does not, loading `/game` fails as a whole, and no match begins that
    // could not show its result.
    const [match] = await Promise.all([fetch(), summary.load()])
    // Only the match is handed to `page`, which wraps a single component. The summary was loaded
    // for the sake of its own path and is not rendered here.
    return match
  })

/** The pages of Velmora 304 and Zoze by their paths, without the landing page. */
export const MAIN_PAGES: Readonly<Record<string, LazyPage>> = {
  '/launch': page(() => import('./LaunchPage').then((m) => m.LaunchPage)),
  '/signin': page(() => import('../accounts/pages/SignInPage').then((m) => m.SignInPage)),
  '/lobby': page(() => import('../lobby/pages/LobbyPage').then((m) => m.LobbyPage)),
  '/private-table': page(() => import('../online/pages/PrivateTablePage').then((m) => m.PrivateTablePage)),
  '/private-room/:roomId': page(() =>
    import('../online/pages/PrivateRoomWaitingPage').then((m) => m.PrivateRoomWaitingPage),
  ),
  '/profile': page(() => import('../accounts/pages/ProfilePage').then((m) => m.ProfilePage)),
  '/friends': page(() => import('../social/pages/FriendsPage').then((m) => m.FriendsPage)),
  '/decks': page(() => import('../economy/pages/DecksPage').then((m) => m.DecksPage)),
  '/card-backs': page(() => import('../economy/pages/CardBackShopPage').then((m) => m.CardBackShopPage)),
  '/settings': page(() => import('../lobby/pages/SettingsPage').then((m) => m.SettingsPage)),
  '/rules': page(() => import('../learn/pages/RulesPage').then((m) => m.RulesPage)),
  '/learn-304': page(() => import('../learn/pages/Learn304Page').then((m) => m.Learn304Page)),
  '/learn-304/tutorial': page(() => import('../learn/pages/Learn304TutorialPage').then((m) => m.Learn304TutorialPage)),
  '/game': matchPage(() => import('../table/pages/GamePage').then((m) => m.GamePage), MATCH_SUMMARY),
  '/progression': page(() => import('../economy/pages/ProgressionPage').then((m) => m.ProgressionPage)),
  '/tournaments': page(() => import('../tournaments/pages/TournamentsPage').then((m) => m.TournamentsPage)),
  '/leaderboards': page(() => import('../social/pages/LeaderboardsPage').then((m) => m.LeaderboardsPage)),
  '/clubs': page(() => import('../social/pages/ClubsPage').then((m) => m.ClubsPage)),
  '/ranked': page(() => import('../social/pages/RankedPage').then((m) => m.RankedPage)),
  '/r/:code': page(() => import('./pages/InviteCodeRedirect').then((m) => m.InviteCodeRedirect)),
  '/proof/peek-mute': page(() => import('../online/pages/ProofPeekMute').then((m) => m.ProofPeekMute)),
  '/proof/invite-hold': page(() => import('../online/pages/ProofInviteHold').then((m) => m.ProofInviteHold)),
  '/replays': page(() => import('../social/pages/ReplaysPage').then((m) => m.ReplaysPage)),
  '/battle-pass': page(() => import('../economy/pages/BattlePassPage').then((m) => m.BattlePassPage)),
  '/events': page(() => import('../tournaments/pages/EventsPage').then((m) => m.EventsPage)),
  '/daily-spin': page(() => import('../economy/pages/DailyRewardWheelPage').then((m) => m.DailyRewardWheelPage)),
  '/trophies': page(() => import('../economy/pages/TrophyCabinetPage').then((m) => m.TrophyCabinetPage)),
  '/news': page(() => import('../learn/pages/NewsPage').then((m) => m.NewsPage)),
  '/news/:slug': page(() => import('../learn/pages/NewsPostPage').then((m) => m.NewsPostPage)),
  '/press': page(() => import('../site/pages/PressKitPage').then((m) => m.PressKitPage)),
  '/store': page(() => import('../store/pages/StorePage').then((m) => m.StorePage)),
  '/onboarding': page(() => import('../learn/pages/OnboardingPage').then((m) => m.OnboardingPage)),
  '/play': page(() => import('../accounts/pages/GuestPlayPage').then((m) => m.GuestPlayPage)),
  '/signin/phone': page(() => import('../accounts/pages/PhoneSignInPage').then((m) => m.PhoneSignInPage)),
  '/match-summary': MATCH_SUMMARY,
  '/preview/premium-table': page(() => import('../cardart/pages/PhaseScrubberPage').then((m) => m.PhaseScrubberPage)),
  '/preview/playtable': page(() => import('../table/pages/PlayTablePreviewPage').then((m) => m.PlayTablePreviewPage)),
  '/preview/card-back-showcase': page(() =>
    import('../cardart/pages/CardBackShowcasePage').then((m) => m.CardBackShowcasePage),
  ),
  '/auth/native-callback': page(() =>
    import('../accounts/pages/NativeOAuthBridgePage').then((m) => m.NativeOAuthBridgePage),
  ),
  '/legal/privacy': page(() => import('../site/pages/PrivacyPolicyPage').then((m) => m.PrivacyPolicyPage)),
  '/legal/terms': page(() => import('../site/pages/TermsOfServicePage').then((m) => m.TermsOfServicePage)),
  '/legal/no-gambling': page(() => import('../site/pages/NoGamblingPolicyPage').then((m) => m.NoGamblingPolicyPage)),
  '/support': page(() => import('../site/pages/SupportPage').then((m) => m.SupportPage)),
  '/about': page(() => import('../site/pages/AboutPage').then((m) => m.AboutPage)),
  '/zoze': page(() => import('../zoze/pages/ZozeLandingPage').then((m) => m.ZozeLandingPage)),
  '/zoze/lobby': page(() => import('../zoze/pages/ZozeLobbyPage').then((m) => m.ZozeLobbyPage)),
  '/zoze/play': matchPage(() => import('../zoze/pages/ZozeGamePage').then((m) => m.ZozeGamePage), ZOZE_SUMMARY),
  '/zoze/match-summary': ZOZE_SUMMARY,
  '/zoze/settings': page(() => import('../zoze/pages/ZozeSettingsPage').then((m) => m.ZozeSettingsPage)),
  '/founder': page(() => import('../operator/pages/FounderHub').then((m) => m.FounderHub)),
  '/founder/kpis': page(() => import('../operator/pages/FounderKpisPage').then((m) => m.FounderKpisPage)),
  '/founder/ads-ops': page(() => import('../operator/pages/AdsOperatorConsole').then((m) => m.AdsOperatorConsole)),
  '/founder/closed-testing': page(() =>
    import('../operator/pages/ClosedTestingMonitorPage').then((m) => m.ClosedTestingMonitorPage),
  ),
}

/** Pages of Kestani 29, available if `kestaniRoutesEnabled` is true. */
export const KESTANI_PAGES: Readonly<Record<string, LazyPage>> = {
  '/kestani29': page(() => import('../app29/pages/KestaniLandingPage').then((m) => m.KestaniLandingPage)),
  '/kestani29/lobby': page(() => import('../app29/pages/KestaniLobbyPage').then((m) => m.KestaniLobbyPage)),
  '/kestani29/play': matchPage(
    () => import('../game29/pages/KestaniGamePage').then((m) => m.KestaniGamePage),
    KESTANI_SUMMARY,
  ),
  '/kestani29/settings': page(() => import('../app29/pages/KestaniSettingsPage').then((m) => m.KestaniSettingsPage)),
  '/kestani29/profile': page(() => import('../app29/pages/KestaniProfilePage').then((m) => m.KestaniProfilePage)),
  '/kestani29/about': page(() => import('../app29/pages/KestaniAboutPage').then((m) => m.KestaniAboutPage)),
  '/kestani29/rules': page(() => import('../app29/pages/KestaniRulesPage').then((m) => m.KestaniRulesPage)),
  '/kestani29/match-summary': KESTANI_SUMMARY,
  '/kestani29/signin': page(() => import('../app29/pages/KestaniSignInPage').then((m) => m.KestaniSignInPage)),
  '/kestani29/phone-signin': page(() =>
    import('../app29/pages/KestaniPhoneSignInPage').then((m) => m.KestaniPhoneSignInPage),
  ),
  '/kestani29/guest-play': page(() =>
    import('../app29/pages/KestaniGuestPlayPage').then((m) => m.KestaniGuestPlayPage),
  ),
  '/kestani29/onboarding': page(() =>
    import('../app29/pages/KestaniOnboardingPage').then((m) => m.KestaniOnboardingPage),
  ),
  '/kestani29/private-table': page(() =>
    import('../app29/pages/KestaniPrivateTablePage').then((m) => m.KestaniPrivateTablePage),
  ),
  '/kestani29/private-room/:roomId': page(() =>
    import('../app29/pages/KestaniPrivateRoomWaitingPage').then((m) => m.KestaniPrivateRoomWaitingPage),
  ),
  '/kestani29/replays': page(() => import('../app29/pages/KestaniReplaysPage').then((m) => m.KestaniReplaysPage)),
  '/kestani29/learn': page(() => import('../app29/pages/KestaniLearnPage').then((m) => m.KestaniLearnPage)),
  '/kestani29/learn/tutorial': page(() =>
    import('../app29/pages/KestaniTutorialPage').then((m) => m.KestaniTutorialPage),
  ),
  '/kestani29/leaderboards': page(() =>
    import('../app29/pages/KestaniLeaderboardsPage').then((m) => m.KestaniLeaderboardsPage),
  ),
  '/kestani29/tournaments': page(() =>
    import('../app29/pages/KestaniTournamentsPage').then((m) => m.KestaniTournamentsPage),
  ),
  '/kestani29/clubs': page(() => import('../app29/pages/KestaniClubsPage').then((m) => m.KestaniClubsPage)),
  '/kestani29/ranked': page(() => import('../app29/pages/KestaniRankedPage').then((m) => m.KestaniRankedPage)),
  '/kestani29/friends': page(() => import('../app29/pages/KestaniFriendsPage').then((m) => m.KestaniFriendsPage)),
  '/kestani29/battle-pass': page(() =>
    import('../app29/pages/KestaniBattlePassPage').then((m) => m.KestaniBattlePassPage),
  ),
  '/kestani29/progression': page(() =>
    import('../app29/pages/KestaniProgressionPage').then((m) => m.KestaniProgressionPage),
  ),
  '/kestani29/trophies': page(() => import('../app29/pages/KestaniTrophiesPage').then((m) => m.KestaniTrophiesPage)),
  '/kestani29/daily-spin': page(() =>
    import('../app29/pages/KestaniDailyWheelPage').then((m) => m.KestaniDailyWheelPage),
  ),
  '/kestani29/store': page(() => import('../app29/pages/KestaniStorePage').then((m) => m.KestaniStorePage)),
  '/kestani29/decks': page(() => import('../app29/pages/KestaniDecksPage').then((m) => m.KestaniDecksPage)),
  '/kestani29/card-backs': page(() =>
    import('../app29/pages/KestaniCardBacksPage').then((m) => m.KestaniCardBacksPage),
  ),
  '/kestani29/events': page(() => import('../app29/pages/KestaniEventsPage').then((m) => m.KestaniEventsPage)),
  '/kestani29/support': page(() => import('../app29/pages/KestaniSupportPage').then((m) => m.KestaniSupportPage)),
  '/kestani29/news': page(() => import('../app29/pages/KestaniNewsPage').then((m) => m.KestaniNewsPage)),
  '/kestani29/press-kit': page(() => import('../app29/pages/KestaniPressKitPage').then((m) => m.KestaniPressKitPage)),
  '/kestani29/legal/privacy': page(() => import('../app29/pages/KestaniPrivacyPage').then((m) => m.KestaniPrivacyPage)),
  '/kestani29/legal/terms': page(() => import('../app29/pages/KestaniTermsPage').then((m) => m.KestaniTermsPage)),
  '/kestani29/legal/no-gambling': page(() =>
    import('../app29/pages/KestaniNoGamblingPage').then((m) => m.KestaniNoGamblingPage),
  ),
}

/**
 * `/` is not a key of either list, so code that goes through the lists has to add this page
 * itself, as `pageOf` and the tests do. `pagePathAt('/')` finds nothing for the same reason.
 */
export const LANDING_PAGE = page(() => import('../site/pages/LandingPage').then((m) => m.LandingPage))
/**
 * Has no path of its own but shares `/game` with the match on this device, and the query decides
 * between them. It is not wrapped in `matchPage`, so loading it does not wait for `MATCH_SUMMARY`.
 */
export const ONLINE_TABLE = page(() => import('./OnlineGamePage').then((m) => m.OnlineGamePage))

/**
 * Returns the page for a path, which must be exactly as in the lists above. `/game` is a match on this device, or an
 * online table if the query contains its room code.
 */
export function pageOf(path: string, search: string): LazyPage | undefined {
  // Has to be answered before the lookup below, which would return `undefined` for `/`.
  if (path === '/') return LANDING_PAGE
  // `?room=ab12` gives the online table. `?mode=practice` has no room, and a room made up of
  // spaces is trimmed to nothing, so both give the match on this device. `URLSearchParams` ignores
  // a leading question mark, so `search` may come with or without it. On other paths the query has
  // no influence: `/zoze/play?room=ab12` is still the Zoze match.
  const isOnlineTable = path === '/game' && parseRoomQuery(new URLSearchParams(search)) !== null
  // The lookup compares whole keys and does no pattern matching. `/news/:slug` finds the news
  // post, but `/news/summer-cup` gives `undefined`; callers with a real URL need `pagePathAt`
  // first. Callers must also expect `undefined` for unknown paths. Pages of Kestani 29 are
  // returned whatever `kestaniRoutesEnabled` says, so that setting has to be checked elsewhere.
  return isOnlineTable ? ONLINE_TABLE : (MAIN_PAGES[path] ?? KESTANI_PAGES[path])
}
