/** The query of the page's address; `URLSearchParams` is one. */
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
