import { useEffect, useState } from 'react'
import { FRIENDS_SEARCH_MIN_CHARS, type PlayerSearchResult, searchPlayers } from './friendsService'

const FRIENDS_SEARCH_DEBOUNCE_MS = 260

type Search =
  | { kind: 'too-short' }
  | { kind: 'searching'; players: readonly PlayerSearchResult[] }
  | { kind: 'done'; players: readonly PlayerSearchResult[] }
  /** The search has failed. The players are those that the previous search found. */
  | { kind: 'failed'; players: readonly PlayerSearchResult[] }

/** Searches while the player types. Responses for earlier texts are ignored. */
export function usePlayerSearch(text: string, onFailure: (thrown: unknown) => void) {
  const [search, setSearch] = useState<Search>({ kind: 'too-short' })
  const [round, setRound] = useState(0)
  const searchText = text.trim()

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt must repeat the request
  useEffect(() => {
    if (searchText.length < FRIENDS_SEARCH_MIN_CHARS) {
      setSearch({ kind: 'too-short' })
      return
    }
    let isNewest = true
    const playersOf = (search: Search) => (search.kind === 'too-short' ? [] : search.players)
    setSearch((search) => ({ kind: 'searching', players: playersOf(search) }))
    const timer = setTimeout(async () => {
      try {
        const foundPlayers = await searchPlayers(searchText)
        if (isNewest) setSearch({ kind: 'done', players: foundPlayers })
      } catch (thrown) {
        if (!isNewest) return
        setSearch((search) => ({ kind: 'failed', players: playersOf(search) }))
        onFailure(thrown)
      }
    }, FRIENDS_SEARCH_DEBOUNCE_MS)
    return () => {
      isNewest = false
      clearTimeout(timer)
    }
  }, [searchText, onFailure, round])

  return { search, searchAgain: () => setRound((round) => round + 1) }
}
