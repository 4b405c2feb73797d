/** The URL's query parameters, such as `URLSearchParams`. */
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
