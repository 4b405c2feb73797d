/** A language's text for a key, where it has one. */
export const textIn = (table: Partial<Record<string, string>>, key: string) =>
  Object.hasOwn(table, key) ? table[key] : undefined
