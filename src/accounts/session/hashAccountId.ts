import { fnv1a32 } from '../guest/fnv1a32'

/** Returns a short hash that distinguishes accounts in the device's storage without revealing them. */
export const hashAccountId = (userId: string): string => fnv1a32(userId).toString(36)
