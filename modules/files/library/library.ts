import { fileStates } from '~/modules/files/services/libraryFile'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'

export const kinds = [
  { value: 'image', label: text('files:kind.image', 'Images') },
  { value: 'video', label: text('files:kind.video', 'Videos') },
  { value: 'document', label: text('files:kind.document', 'Documents') },
  { value: 'other', label: text('files:kind.other', 'Other files') },
]

/** The open folder stands in the address like a filter, so that a link opens the same list. */
export const libraryList: RecordList = {
  id: 'files',
  name: text('nav:files', 'Files'),
  href: '/brand/dam/files/workspace',
  filters: [
    { id: 'folder', kind: 'text', label: text('files:folder', 'Folder') },
    { id: 'type', kind: 'choice', label: text('files:kindName', 'Kind'), choices: kinds },
    { id: 'state', kind: 'choice', label: text('files:stateName', 'State'), choices: fileStates },
    {
      id: 'starred',
      kind: 'choice',
      label: text('files:starred', 'Starred'),
      choices: [{ value: 'mine', label: text('files:starredByMe', 'By me') }],
      isSingle: true,
    },
  ],
  sort: '-created_at',
  views: ['grid', 'list'],
}
