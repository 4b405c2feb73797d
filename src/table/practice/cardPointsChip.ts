import { lateCode } from '../../shell/controls/LatePart'

/** The chip with the card points. Loaded on demand, because the table works without it. */
export const CARD_POINTS_CHIP = lateCode(() => import('./CardPointsHelper').then((m) => m.CardPointsHelper))
