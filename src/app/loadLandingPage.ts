export const loadLandingPage = () => import('../site/pages/LandingPage').then((m) => m.LandingPage)
