import type { ComponentType } from 'react'
import { fetchPage } from './loadedPages'

// Import functions of pages that several modules load. All others are in `pages.ts`.

type LoadPage = () => Promise<ComponentType>

/**
 * Loads a match on this device together with its summary. The match must also reach its summary if the connection is
 * lost or a new release replaces the files in the meantime.
 */
const withSummary =
  (loadMatch: LoadPage, loadSummary: LoadPage): LoadPage =>
  async () => {
    const [match] = await Promise.all([loadMatch(), fetchPage(loadSummary)])
    return match
  }

export const loadLandingPage = () => import('../site/pages/LandingPage').then((m) => m.LandingPage)
export const loadOnlineGamePage = () => import('./OnlineGamePage').then((m) => m.OnlineGamePage)

export const loadMatchSummary = () => import('../table/pages/MatchSummaryPage').then((m) => m.MatchSummaryPage)
export const loadGamePage = withSummary(
  () => import('../table/pages/GamePage').then((m) => m.GamePage),
  loadMatchSummary,
)

export const loadKestaniSummary = () =>
  import('../game29/pages/KestaniMatchSummaryPage').then((m) => m.KestaniMatchSummaryPage)
export const loadKestaniGame = withSummary(
  () => import('../game29/pages/KestaniGamePage').then((m) => m.KestaniGamePage),
  loadKestaniSummary,
)

export const loadZozeSummary = () => import('../zoze/pages/ZozeMatchSummaryPage').then((m) => m.ZozeMatchSummaryPage)
export const loadZozeGame = withSummary(
  () => import('../zoze/pages/ZozeGamePage').then((m) => m.ZozeGamePage),
  loadZozeSummary,
)
