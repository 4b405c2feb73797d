import { lateCode } from '../../shell/controls/LatePart'

/** The chip with the card points; a table stands without it, too. */
export const CARD_POINTS_CHIP = lateCode(() => import('./CardPointsHelper').then((m) => m.CardPointsHelper))
