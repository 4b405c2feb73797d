/** The part of `URLSearchParams` that reads a query parameter. */
export interface QueryParams {
  get(name: string): string | null
}

export function isPracticeMode(query: QueryParams): boolean {
  const mode = query.get('mode')
  return mode === 'practice' || mode === 'practice_beginner'
}

export function isMatchMode(query: QueryParams): boolean {
  return query.get('mode') === 'match'
}
