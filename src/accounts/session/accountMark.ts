import { fnv1a32 } from '../guest/fnv1a32'

/** Tells accounts apart in the device's records, which name nobody once the player has signed out. */
export const accountMark = (userId: string): string => fnv1a32(userId).toString(36)
