import type { SuitLetter } from '../suitLetters'

/** One closed path per suit, centred on the origin and about 100 units high. */
export const SUIT_PATHS: Readonly<Record<SuitLetter, string>> = {
  S: 'M0-50C9-28 50-4 50 24C50 41 38 51 25 51C15 51 8 46 3.5 38C4.500 48 8 55 14 60L-14 60C-8 55-4.500 48-3.500 38C-8 46-15 51-25 51C-38 51-50 41-50 24C-50-4-9-28 0-50Z',
  H: 'M0 56C-7 38-54 14-54-18C-54-38-42-50-27-50C-14-50-4-43 0-32C4-43 14-50 27-50C42-50 54-38 54-18C54 14 7 38 0 56Z',
  D: 'M0-56L38 0L0 56L-38 0Z',
  C: 'M15.070-9.600A23 23 0 1 0-15.070-9.600A22.500 22.500 0 1 0-3.500 25.500C-4 44-7 54-14 60L14 60C7 54 4 44 3.500 25.500A22.500 22.500 0 1 0 15.070-9.600Z',
}
