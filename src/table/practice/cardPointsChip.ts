import { lazyComponent } from '../../shell/controls/LazyPart'

/** The button that opens a list with the points of each card. Loaded on demand, because the table works without it. */
export const CARD_POINTS_CHIP = lazyComponent(() => import('./CardPointsHelper').then((m) => m.CardPointsHelper))
