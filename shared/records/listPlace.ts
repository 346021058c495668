import { getOmnarSession } from '~/packages/db/sessionStore'
import { readJson, tabText } from '~/packages/db/textStore'
import type { RecordList } from './recordList'

/** So many records stand on a page of a list. */
export const recordsOnPage = 50

/** One page of a list, as its query answers it. */
export type ListPage<Row> = {
  data: Row[]
  totalCount: number
  /** Off where the count only says that there are more. */
  totalCountIsExact: boolean
  /** A search gives only so many, and there may be more. */
  isCut?: boolean
}

/** Where in a list the person was when they opened a record. */
export type ListPlace = {
  /** What the list showed, as its address holds it. */
  search: string
  ids: string[]
  /** The place of the first of these records in the whole list, from 0. */
  first: number
  total?: number
  hasMore: boolean
}

const keyOf = (list: RecordList) => `zorvex:list_place:${getOmnarSession()?.user_id}:${list.id}`

/** Whoever comes back finds the list, not the dialog in which the record was made. */
export function keepPlace(list: RecordList, place: ListPlace) {
  const search = new URLSearchParams(place.search)
  search.delete('new')
  tabText.set(keyOf(list), JSON.stringify({ ...place, search: search.size > 0 ? `?${search}` : '' }))
}
export const readPlace = (list: RecordList) => readJson<ListPlace>(tabText.get(keyOf(list)))

export function placeOf<Row extends { id: string }>(
  page: ListPage<Row>,
  search: string,
  first: number,
  knownTotal?: number,
): ListPlace {
  const ids = page.data.map((row) => row.id)
  const end = first + ids.length
  const isEnd = page.totalCount <= end
  const total = page.totalCountIsExact || isEnd ? page.totalCount : knownTotal
  return { search, ids, first, total, hasMore: !isEnd }
}
