import type { ProjectKind } from '~/shared/editor/projects/projectKinds'
import { text } from '~/packages/core/text'
import type { ListState, RecordList } from '~/shared/records/recordList'

/** What stands beside the kinds: projects that nobody has used for half a year, and those that are out of the way. */
export const projectViews = ['unused', 'archived', 'bin'] as const
export type ProjectView = (typeof projectViews)[number]

/** The view that a list shows in place of a kind. */
export const viewIn = (kind: string | undefined): ProjectView | undefined => projectViews.find((view) => view === kind)

export type ProjectCounts = Partial<Record<ProjectKind | 'all' | ProjectView, number>>

export function countsOf(rows: { kind: string; count: number }[]): ProjectCounts {
  const counts = Object.fromEntries(rows.map(({ kind, count }) => [kind, Number(count)]))
  const all = rows.reduce((sum, { kind, count }) => (viewIn(kind) ? sum : sum + Number(count)), 0)
  return { ...counts, all }
}

export const projectList: RecordList = {
  id: 'projects',
  name: text('common:create.sidebar.projects.myProjects', 'My Projects'),
  href: '/create/projects',
  // By their beginning: sorted by the last change, a colleague's work would move the list under the pointer.
  sort: '-created_at',
  views: ['pictures', 'table'],
  filters: [
    { id: 'kind', kind: 'choice', isSingle: true, label: text('projects:kind', 'Kind') },
    { id: 'folder', kind: 'choice', isSingle: true, label: text('projects:folder', 'Folder') },
    { id: 'created_by', kind: 'person', label: text('projects:madeBy', 'Made by') },
    { id: 'edited', kind: 'days', isInstant: true, column: 'updated_at', label: text('projects:edited', 'Edited') },
  ],
}

type Narrowing = Pick<ListState, 'search' | 'filters'>

/** Whether the list shows what stands in one folder, or at the top. All else looks through all folders. */
export const showsOneFolder = ({ search, filters }: Narrowing): boolean =>
  search === '' && Object.keys(filters).every((id) => id === 'folder')

/** Whether more may be there than what is shown, beside other kinds and folders. */
export const isSearched = ({ search, filters }: Narrowing): boolean =>
  search !== '' || Object.keys(filters).some((id) => id !== 'kind' && id !== 'folder')

const [narrowest, gap, captionHeight] = [208, 16, 68]

/** How many pictures stand side by side in so many pixels, two on a phone, and how high a row of them is. */
export function gridFor(width: number): { columns: number; rowHeight: number } {
  const columns = Math.max(2, Math.floor((width + gap) / (narrowest + gap)))
  const pictureWidth = (width - gap * (columns - 1)) / columns
  return { columns, rowHeight: Math.round((pictureWidth * 3) / 4) + captionHeight }
}
