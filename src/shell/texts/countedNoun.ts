import { formatLocalCount } from './numberTexts'

/** Returns for example "1 match" or "12 matches". */
export const formatCountedNoun = (count: number, one: string, many = `${one}s`): string =>
  `${formatLocalCount(count)} ${count === 1 ? one : many}`
