import { useContext, useEffect, useRef, useState, type ContextType } from 'react'
import { UNSAFE_DataRouterContext, useLocation, useSearchParams } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { localText, readJson } from '~/packages/db/textStore'
import { nextSort, readListState, writeListState, type ListState, type RecordList } from './recordList'

export type ListControl = ReturnType<typeof useRecordList>

type Router = NonNullable<ContextType<typeof UNSAFE_DataRouterContext>>['router']

/** The router knows of a click before anything is drawn for it. */
const goingTo = (router?: Router) => router && (router.state.navigation.location ?? router.state.location)

/** What a list shows, held by the address of the page. */
export function useRecordList(list: RecordList) {
  const [params, setParams] = useSearchParams()
  const userId = useUserId()
  const viewKey = `zorvex:view:${userId}:${list.id}`
  const columnsKey = `zorvex:hidden_columns:${userId}:${list.id}`
  const [hiddenColumns, setHiddenColumns] = useState(() => readJson<string[]>(localText.get(columnsKey)) ?? [])
  const state = readListState(list, params)

  /** Until the address has followed, what comes next builds on what was asked of it last. */
  const asked = useRef<URLSearchParams>(undefined)
  useEffect(() => void (asked.current = undefined), [params])
  const address = () => asked.current ?? new URLSearchParams(window.location.search)
  /** Whoever has opened another page, which still loads, is not brought back by a search that settles meanwhile. */
  const { pathname } = useLocation()
  const router = useContext(UNSAFE_DataRouterContext)?.router
  const open = (next: URLSearchParams) => {
    const goesTo = goingTo(router)
    if (goesTo && goesTo.pathname !== pathname) return
    const beside = list.beside && address().get(list.beside)
    if (list.beside && beside) next.set(list.beside, beside)
    asked.current = next
    setParams(next, { replace: true })
  }
  const latest = () => readListState(list, address())
  const change = (changes: Partial<ListState>) => {
    if (changes.view) localText.set(viewKey, changes.view)
    open(writeListState(list, { ...latest(), page: 0, ...changes }))
  }
  /** What a new record begins with, or null where none is being made. */
  const setNew = (start: string | null, next = writeListState(list, latest())) => {
    if (start !== null) next.set('new', start)
    open(next)
  }

  // The address names the view, so that a colleague who gets it sees the same.
  const hasView = !list.views || params.has('view')
  useEffect(() => {
    if (hasView) return
    const goesTo = goingTo(router)
    if (goesTo && goesTo.pathname !== pathname) return
    // What was opened meanwhile stays open.
    const next = new URLSearchParams(goesTo?.search ?? window.location.search)
    if (next.has('view')) return
    next.set('view', list.firstView ?? localText.get(viewKey) ?? list.views?.[0] ?? '')
    setParams(next, { replace: true })
  }, [hasView, list, setParams, viewKey, router, pathname])

  const create = params.get('new')
  return {
    list,
    state,
    change,
    setFilter: (id: string, values: string[]) => {
      const { [id]: _, ...others } = latest().filters
      change({ filters: values.length > 0 ? { ...others, [id]: values } : others })
    },
    sortBy: (column: string) => change({ sort: nextSort(latest().sort, column) }),
    hiddenColumns,
    hideColumns: (ids: string[]) => {
      setHiddenColumns(ids)
      localText.set(columnsKey, JSON.stringify(ids))
    },
    isNarrowed: state.search !== '' || Object.keys(state.filters).length > 0,
    clear: () => change({ search: '', filters: {} }),
    /** After something new was made: it stands first, also while the next one is being made. */
    showNewest: () =>
      setNew(
        address().get('new'),
        writeListState(list, { search: '', filters: {}, sort: '-created_at', page: 0, view: latest().view }),
      ),
    /** What a new record begins with, while the dialog for it is open. */
    newWith: create ?? undefined,
    openNew: (start = '') => setNew(start),
    closeNew: () => setNew(null),
  }
}
