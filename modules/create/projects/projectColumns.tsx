import { text } from '~/packages/core/text'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Day } from '~/shared/ui/Day'
import type { ListedProject } from '~/modules/create/services/projects/listedProject'
import { FolderName } from './folders/FolderName'
import { TrashCountdownBadge } from './TrashCountdownBadge'
import { KindName, ProjectLink, ProjectSize } from './projectCells'

export const projectColumns: RecordColumn<ListedProject>[] = [
  {
    id: 'name',
    label: text('projects:name', 'Name'),
    sort: 'name',
    width: 240,
    grow: 2,
    cell: (project) => <ProjectLink {...project} />,
  },
  { id: 'kind', label: text('projects:kind', 'Kind'), width: 128, cell: (project) => <KindName {...project} /> },
  {
    id: 'folder',
    label: text('projects:folder', 'Folder'),
    width: 140,
    cell: ({ folder_id }) => folder_id && <FolderName id={folder_id} />,
  },
  {
    id: 'size',
    label: text('projects:size', 'Size'),
    width: 120,
    cell: (project) => (project.word_count ?? project.canvas_width) && <ProjectSize {...project} />,
  },
  {
    id: 'created_by',
    label: text('projects:madeBy', 'Made by'),
    width: 160,
    cell: ({ created_by }) => created_by && <Person id={created_by} />,
  },
  {
    id: 'created_at',
    label: text('projects:begun', 'Created'),
    sort: 'created_at',
    width: 118,
    cell: ({ created_at }) => <Day value={created_at} />,
  },
  {
    id: 'updated_at',
    label: text('projects:edited', 'Edited'),
    sort: 'updated_at',
    width: 118,
    cell: ({ updated_at }) => <Day value={updated_at} />,
  },
]

/** Those of the bin. How long something can still be brought back stands in view on narrow screens, too. */
export const binColumns: RecordColumn<ListedProject>[] = [
  ...projectColumns.slice(0, 1),
  {
    id: 'trashed_at',
    label: text('projects:goes', 'Goes for good'),
    sort: 'trashed_at',
    width: 136,
    cell: ({ trashed_at }) => trashed_at && <TrashCountdownBadge trashedAt={trashed_at} />,
  },
  ...projectColumns.slice(1).filter(({ id }) => id !== 'updated_at'),
]
