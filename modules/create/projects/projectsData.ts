import { compareWords } from '~/packages/core/languages/compareWords'
import type { ListedProject } from '~/modules/create/services/projects/listedProject'
import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { asProjectKind } from '~/shared/editor/projects/projectKinds'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import { queryInBatches } from '~/packages/db/queryInBatches'
import { conditionsOf, narrow } from '~/shared/records/filters'
import type { ListPage } from '~/shared/records/listPlace'
import { cutPage } from '~/shared/records/listPageQuery'
import { readListState, sortOrder, type ListState } from '~/shared/records/recordList'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { countsOf, projectList, showsOneFolder, viewIn } from './projects'

export const pageSize = 50

/** What every list of projects asks for. */
const columns =
  'id, name, kind, thumbnail_url, has_old_picture, first_page, canvas_width, canvas_height, word_count, template_rules, is_template, folder_id, is_for_team, trashed_at, created_by, created_at, updated_at'

const listed = (workspaceId: string) =>
  backendClient
    .from('studio_projects')
    .select<string, ListedProject>(columns, { count: 'exact' })
    .eq('workspace_id', workspaceId)

/** Those that people work with. */
const atHand = (workspaceId: string) =>
  listed(workspaceId).is('trashed_at', null).not('is_archived', 'is', true).is('is_unedited', false)

const shownIn = {
  unused: (workspaceId: string) => atHand(workspaceId).is('is_unused', true),
  archived: (workspaceId: string) => listed(workspaceId).is('trashed_at', null).is('is_archived', true),
  bin: (workspaceId: string) => listed(workspaceId).not('trashed_at', 'is', null),
}

const inFolder = (workspaceId: string, folderId: string | undefined) =>
  backendClient
    .rpc('projects_in_folder', { p_workspace_id: workspaceId, p_folder_id: folderId }, { get: true, count: 'exact' })
    .select<string, ListedProject>(columns)
    .is('trashed_at', null)
    .not('is_archived', 'is', true)
    .is('is_unedited', false)

const asListed = (rows: ListedProject[]) => rows.map((row) => ({ ...row, kind: asProjectKind(row.kind) }))

type Narrowing = Omit<ListState, 'view'>

async function readPage(workspaceId: string, state: Narrowing, signal: AbortSignal) {
  const { search, filters, sort, page } = state
  const { column, ascending } = sortOrder(sort)
  const { kind: [kind] = [], folder: [folder] = [], ...others } = filters
  if (showsOneFolder(state)) {
    const standing = inFolder(workspaceId, folder).order(column, { ascending }).order('id')
    const { data, ...counts } = await cutPage(standing, page, signal, pageSize)
    return { data: asListed(data), ...counts }
  }
  const view = viewIn(kind)
  let found = view ? shownIn[view](workspaceId) : atHand(workspaceId)
  if (kind && !view) found = found.eq('kind', kind)
  const words = buildSearchFilter(search, { columns: ['name'] })
  if (words) found = found.or(words)
  const sorted = narrow(found, conditionsOf(projectList.filters, others)).order(column, { ascending }).order('id')
  const { data, ...counts } = await cutPage(sorted, page, signal, pageSize)
  return { data: asListed(data), ...counts }
}

export function projectsPageQuery(workspaceId: string, listState: ListState) {
  const { view: _, ...state } = listState
  return queryOptions({
    queryKey: ['projects-paginated', workspaceId, state],
    queryFn: ({ signal, queryKey }): Promise<ListPage<ListedProject>> => {
      const read = readPage(workspaceId, state, signal)
      const isWhole = state.page === 0 && !state.search && Object.keys(state.filters).length === 0
      return isWhole && state.sort === projectList.sort
        ? keepForOffline(`projects:${workspaceId}`, queryKey, read)
        : read
    },
    enabled: workspaceId !== '',
  })
}

/** The list as it opens. */
export const firstProjectsQuery = (workspaceId: string) =>
  projectsPageQuery(workspaceId, readListState(projectList, new URLSearchParams()))

/** Keeps what is on screen until other projects have arrived. */
export const steadyPageQuery = (workspaceId: string, state: ListState) => ({
  ...projectsPageQuery(workspaceId, state),
  placeholderData: keepPreviousData<ListPage<ListedProject>>,
})

async function readCounts(workspaceId: string, signal: AbortSignal) {
  const counting = backendClient.rpc('count_projects', { p_workspace_id: workspaceId })
  const { data } = await counting.abortSignal(signal).throwOnError()
  return countsOf(data)
}

export function projectCountsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['project-counts', workspaceId],
    queryFn: ({ signal, queryKey }) =>
      keepForOffline(`project-counts:${workspaceId}`, queryKey, readCounts(workspaceId, signal)),
    enabled: workspaceId !== '',
  })
}

async function readRecent(workspaceId: string, signal: AbortSignal): Promise<ListedProject[]> {
  const { data } = await atHand(workspaceId)
    .order('updated_at', { ascending: false })
    .limit(12)
    .abortSignal(signal)
    .throwOnError()
  return asListed(data)
}

/** What was worked on last, by anybody. */
export function recentProjectsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['projects', workspaceId],
    queryFn: ({ signal, queryKey }): Promise<ListedProject[]> =>
      keepForOffline(`recent-projects:${workspaceId}`, queryKey, readRecent(workspaceId, signal)),
    enabled: workspaceId !== '',
  })
}

/** The workbooks of which the person was told that they are theirs alone now. */
export const closedWorkbooksQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['closed-workbooks', workspaceId],
    queryFn: async ({ signal }) => {
      const notice = backendClient
        .from('notifications')
        .select<string, { ids: string[] | null }>('ids:details->workbooks')
        .match({ type: 'workbooks_closed', workspace_id: workspaceId })
      const { data } = await notice.abortSignal(signal).throwOnError()
      const ids = data.flatMap((told) => told.ids ?? [])
      const named = (some: string[]) =>
        backendClient.from('spreadsheets').select('id, name').in('id', some).is('trashed_at', null).abortSignal(signal)
      return (await queryInBatches(ids, named, { signal })).data.toSorted((a, b) => compareWords(a.name, b.name))
    },
    enabled: workspaceId !== '',
  })
