import { preloadedComponent } from '../../shell/controls/lazyComponent'

/** The button that opens a list with the points of each card. Loaded on demand, because the table works without it. */
export const CARD_POINTS_CHIP = preloadedComponent(() => import('./CardPointsHelper').then((m) => m.CardPointsHelper))
