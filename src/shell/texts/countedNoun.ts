import { formatLocalCount } from './numberTexts'

/** "1 match", "12 matches" */
export const counted = (count: number, one: string, many = `${one}s`): string =>
  `${formatLocalCount(count)} ${count === 1 ? one : many}`
