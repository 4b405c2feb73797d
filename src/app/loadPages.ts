// Import functions of pages that several modules load. All others are in `pages.ts`.

export const loadLandingPage = () => import('../site/pages/LandingPage').then((m) => m.LandingPage)
export const loadGamePage = () => import('../table/pages/GamePage').then((m) => m.GamePage)
export const loadOnlineGamePage = () => import('./OnlineGamePage').then((m) => m.OnlineGamePage)
