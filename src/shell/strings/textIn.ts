/**
 * Returns the text for `key`, or undefined. `key` can be any string, so inherited properties such as `toString` are
 * ignored.
 */
export const textIn = (table: Partial<Record<string, string>>, key: string) =>
  Object.hasOwn(table, key) ? table[key] : undefined
