import { usePersistedState } from '~/shared/ui/usePersistedState'

type Recent = { query: string; timestamp: number }
const none: Recent[] = []
const most = 6

/** What was looked for last in one search box, kept by this browser. */
export function useRecentSearches(key: string) {
  const [recentSearches, change] = usePersistedState(`recent-search:${key}`, none)
  const without = (query: string) => (list: Recent[]) => list.filter((one) => one.query !== query)
  return {
    recentSearches,
    addRecentSearch: (text: string) => {
      const query = text.trim()
      if (query) change((list) => [{ query, timestamp: Date.now() }, ...without(query)(list)].slice(0, most))
    },
    removeRecentSearch: (query: string) => change(without(query)),
  }
}
