import type { Text } from '~/packages/core/text'
import type { Filter } from './filters'

/** What there is to say about a list of records; plain data, beside the rules of the record. */
export type RecordList = {
  /** Names the list in what the browser remembers of it. */
  id: string
  /** "Contacts" */
  name: Text
  href: string
  /** The address below which its records open, where that is not the list's own. */
  recordsHref?: string
  filters: Filter[]
  /** The column that it is sorted by at first. With "-" the newest or highest come first. */
  sort: string
  /** Where the same records can be seen in several ways, the first one is shown to begin with. */
  views?: string[]
  /** The one in which it opens, in place of that which the person chose last. */
  firstView?: string | null
  /** The name under which the address holds the record that is open beside the list. It stays open while the list changes. */
  beside?: string
}

/** What a list shows. Its address holds all of it, so that a link or the way back opens the same. */
export type ListState = {
  search: string
  /** The chosen values by filter. */
  filters: Record<string, string[]>
  sort: string
  /** Counted from 0. */
  page: number
  view: string
}

export function readListState(list: RecordList, params: URLSearchParams): ListState {
  const filters = list.filters.flatMap(({ id }) => {
    const values = params.getAll(id).filter((value) => value !== '')
    return values.length > 0 ? [[id, values] as const] : []
  })
  return {
    search: params.get('q') ?? '',
    filters: Object.fromEntries(filters),
    sort: params.get('sort') || list.sort,
    page: Math.max(0, Math.floor(Number(params.get('page')) || 1) - 1),
    view: list.views?.find((view) => view === params.get('view')) ?? list.views?.[0] ?? '',
  }
}

/** The address of a list without what is so by itself. */
export function writeListState(list: RecordList, state: ListState): URLSearchParams {
  const params = new URLSearchParams()
  if (state.search) params.set('q', state.search)
  for (const [id, values] of Object.entries(state.filters)) for (const value of values) params.append(id, value)
  if (state.sort !== list.sort) params.set('sort', state.sort)
  if (state.page > 0) params.set('page', String(state.page + 1))
  if (list.views) params.set('view', state.view)
  return params
}

/** A click on the head of a column sorts by it, another one turns the order. */
export const nextSort = (sort: string, column: string): string => (sort === column ? `-${column}` : column)

/** "-value" for the database: by which column, and whether upwards. */
export const sortOrder = (sort: string) => ({
  column: sort.replace(/^-/, ''),
  ascending: !sort.startsWith('-'),
})

/** For the `order` of a query. What is empty comes last, whichever way the others go. */
export function orderBy(sort: string): [column: string, { ascending: boolean; nullsFirst?: boolean }] {
  const { column, ascending } = sortOrder(sort)
  // Every record has this one, and its index is only used in the order in which it was made.
  return [column, column === 'created_at' ? { ascending } : { ascending, nullsFirst: false }]
}
