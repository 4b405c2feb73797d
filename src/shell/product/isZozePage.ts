/*
 * True for `/zoze` and `/zoze/…`, but not for `/zozes`.
 */
import { isAtOrBelow } from './isAtOrBelow'

export const isZozePage = (): boolean => isAtOrBelow(window.location.pathname, ['/zoze'])
