/** Returns the letter for an avatar without a photo. */
export const firstLetter = (name: string): string => name.match(/[\p{L}\p{N}]/u)?.[0].toUpperCase() ?? 'P'
