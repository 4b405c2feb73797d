/** The part of `URLSearchParams` that reads a query parameter. */
export interface AddressQuery {
  get(name: string): string | null
}

export function isPracticeMode(query: AddressQuery): boolean {
  const mode = query.get('mode')
  return mode === 'practice' || mode === 'practice_beginner'
}

export function isMatchMode(query: AddressQuery): boolean {
  return query.get('mode') === 'match'
}
