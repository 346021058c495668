import { useSearchParams } from 'react-router'
import { daysOf, timeframes } from './insights'
import type { TableWish } from './insightsData'

const pageSize = 25

/** Which time is shown, whether with the days before it, and which page of a table: all of it stands in the address. */
export function useInsightsAddress() {
  const [search, setSearch] = useSearchParams()
  const timeframe = timeframes.find((one) => one === search.get('time')) ?? '30d'
  const change = (next: Record<string, string | undefined>) =>
    setSearch(
      (before) => {
        const after = new URLSearchParams(before)
        for (const [name, value] of Object.entries(next)) {
          if (value) after.set(name, value)
          else after.delete(name)
        }
        return after
      },
      { replace: true },
    )
  const [sortBy, sortDir] = [search.get('sort') ?? '', search.get('order') === 'asc' ? 'asc' : 'desc'] as const
  const page = Math.max(0, Math.floor(Number(search.get('page') ?? 1)) - 1 || 0)
  const wish: TableWish = { sortBy, sortDir, page, pageSize, search: search.get('search') ?? '' }
  const time = new URLSearchParams(Array.from(search).filter(([name]) => name === 'time' || name === 'compare'))
  return {
    timeframe,
    days: daysOf[timeframe],
    isCompared: search.get('compare') !== 'no',
    wish,
    /** For links to the other parts of Insights, which show the same time. */
    inSameTime: (path: string) => (time.size > 0 ? `${path}?${time}` : path),
    setTimeframe: (next: string) => change({ time: next === '30d' ? undefined : next, page: undefined }),
    setCompared: (is: boolean) => change({ compare: is ? undefined : 'no' }),
    setSearch: (text: string) => change({ search: text, page: undefined }),
    setPage: (next: number) => change({ page: next > 0 ? String(next + 1) : undefined }),
    /** The same column again turns the order around. */
    setSort: (column: string, usual: string) => {
      const isSame = (sortBy || usual) === column
      change({ sort: column, order: isSame && sortDir === 'desc' ? 'asc' : undefined, page: undefined })
    },
  }
}
