// Pages that are asked for in more than one place; all others stand in `pages.ts`.

export const loadLandingPage = () => import('../site/pages/LandingPage').then((m) => m.LandingPage)
export const loadGamePage = () => import('../table/pages/GamePage').then((m) => m.GamePage)
export const loadRoomPlace = () => import('./RoomPlace').then((m) => m.RoomPlace)
