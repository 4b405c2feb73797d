export const loadGamePage = () => import('../table/pages/GamePage').then((m) => m.GamePage)
