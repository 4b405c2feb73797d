import { formatLocalCount } from './numberTexts'

/** Returns for example "1 match" or "12 matches". */
export const formatCountedNoun = (count: number, singular: string, plural = `${singular}s`): string =>
  `${formatLocalCount(count)} ${count === 1 ? singular : plural}`
