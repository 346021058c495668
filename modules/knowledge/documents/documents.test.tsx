import { expect, it } from 'vitest'
import { type DocumentFacts, type KnowledgeDocument, sourceStatusBadge, sourceStatusClass } from './documents'
import { buildFolderTree, countsBelow } from './folders'
import { fileKindOf, validateSourceFile } from './sourceFiles'

const document = (status: string, metadata: DocumentFacts = {}, more: Partial<KnowledgeDocument> = {}) =>
  ({
    status,
    metadata,
    entity_type: 'file',
    name: 'Notes.pdf',
    mime_type: null,
    chunk_count: 0,
    ...more,
  }) as KnowledgeDocument
const stored = { storage_path: 'w/1' }

it.each([
  [document('processing', { extraction_error: 'Odd' }), 'File Missing', 'file_missing'],
  [
    document('error', { extraction_error: 'Failed to fetch file: HTTP 404', ...stored }),
    'File Missing',
    'file_missing',
  ],
  [document('error', { extraction_error: 'Damaged', ...stored }), 'Extract Failed', 'extraction_error'],
  [document('processing', stored), 'Extracting…', 'processing'],
  [document('processing', { extracted: true }), 'Adding to Knowledge Base…', 'processing'],
  [document('ready', stored, { chunk_count: 3 }), 'In Knowledge Base', 'stuck'],
  [document('ready', {}), undefined, 'placeholder'],
  [document('error', {}, { effective_status: 'indexed' }), 'In Knowledge Base', 'placeholder'],
  [document('empty', {}, { name: 'Tiles.jpg' }), 'Empty', 'unsupported'],
  [document('local', {}, { entity_type: 'knowledge_page' }), undefined, 'ready'],
])('tells how far a document is (%#)', (one, badge, status) => {
  expect([sourceStatusBadge(one)?.label.english, sourceStatusClass(one)]).toEqual([badge, status])
})

it.each([
  [20_971_520, 'Plan.pdf', '', true],
  [20_971_521, 'Plan.pdf', '', 'File too large'],
  [1, 'Plan.docx', 'application/x-unknown', true],
  [1, 'Film.mov', 'video/quicktime', 'File type not supported'],
])('takes or refuses a file of %d bytes called %s', (size, name, type, outcome) => {
  const { valid, error } = validateSourceFile({ size, name, type })
  expect(valid || error?.slice(0, String(outcome).length)).toBe(outcome)
})

it.each([
  ['audio/mpeg', 'x', 'mp3'],
  ['image/', 'x', 'img'],
  ['', 'Notes.TXT', 'txt'],
  ['', '.hidden', 'file'],
  ['', 'a.longer', 'file'],
])('calls %s %s a %s', (type, name, kind) => {
  expect(fileKindOf(type, name)).toBe(kind)
})

it('puts folders within each other, and counts all that lies below', () => {
  const folder = (id: string, parent_folder_id: string | null = null) => ({
    id,
    name: id,
    parent_folder_id,
    color: null,
    owner_id: null,
  })
  const tree = buildFolderTree([folder('Sales'), folder('Terms', 'Sales'), folder('Lost', 'gone'), folder('Kilns')])
  expect(tree.map(({ id }) => id)).toEqual(['Kilns', 'Lost', 'Sales'])
  const counts = countsBelow(
    tree,
    new Map([
      ['Sales', 2],
      ['Terms', 3],
    ]),
  )
  expect([counts.get('Sales'), counts.get('Kilns')]).toEqual([5, 0])
})
