import { lazyComponent } from '../../shell/controls/LazyPart'

/** The chip with the card points. Loaded on demand, because the table works without it. */
export const CARD_POINTS_CHIP = lazyComponent(() => import('./CardPointsHelper').then((m) => m.CardPointsHelper))
