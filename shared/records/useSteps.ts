import { useState } from 'react'
import { useNavigate } from 'react-router'
import { keepPlace, placeOf, readPlace, type ListPage } from './listPlace'
import { readListState, writeListState, type ListState, type RecordList } from './recordList'

type Row = { id: string }

/** Reads one page of a list, with the query that the list itself uses. */
export type ReadPage = (state: ListState) => Promise<ListPage<Row>>

/** The way from one record to the next, in the list from which the person came. */
export function useSteps(list: RecordList, id: string, readPage: ReadPage) {
  const navigate = useNavigate()
  const [place, setPlace] = useState(() => readPlace(list))
  const index = place?.ids.indexOf(id) ?? -1
  const isKnown = place !== undefined && index !== -1
  /** At the tab that is open here. */
  const open = (next: string | undefined) => {
    const tab = new URLSearchParams(location.search).get('tab')
    const search = tab ? `?${new URLSearchParams({ tab })}` : ''
    if (next) void navigate(`${list.recordsHref ?? list.href}/${next}${search}`, { replace: true })
  }

  async function step(by: 1 | -1) {
    if (!isKnown) return
    const next = place.ids[index + by]
    if (next) return open(next)
    const state = readListState(list, new URLSearchParams(place.search))
    const page = await readPage({ ...state, page: state.page + by })
    const search = `?${writeListState(list, { ...state, page: state.page + by })}`
    const first = by === 1 ? place.first + place.ids.length : place.first - page.data.length
    const following = placeOf(page, search, Math.max(0, first), place.total)
    keepPlace(list, following)
    setPlace(following)
    open(following.ids.at(by === 1 ? 0 : -1))
  }

  return {
    /** The list as it was left. */
    back: `${list.href}${place?.search ?? ''}`,
    position: isKnown ? place.first + index + 1 : undefined,
    total: place?.total,
    previous: isKnown && place.first + index > 0 ? () => void step(-1) : undefined,
    next: isKnown && (index + 1 < place.ids.length || place.hasMore) ? () => void step(1) : undefined,
  }
}
