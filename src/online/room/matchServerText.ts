/** What each page makes of the game server's words: the first rule of which any part occurs in them decides. */
export type ServerTextRules<Result> = readonly (readonly [parts: readonly string[], result: Result])[]

export function matchServerText<Result>(rules: ServerTextRules<Result>, text: string): Result | undefined {
  const words = text.toLowerCase()
  return rules.find(([parts]) => parts.some((part) => words.includes(part)))?.[1]
}
