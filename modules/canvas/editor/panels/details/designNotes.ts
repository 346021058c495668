import { writeRow } from '~/packages/core/offline/writeQueue'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Json } from '~/packages/db/database.types'
import { isObject } from '~/packages/db/isObject'
import { jsonText } from '~/packages/db/jsonObject'

export type NotesField = { name: string; value: string }
/** What the team notes down about a design or an element. People outside never receive it, also those who edit the design. */
export type NotesRow = { element_id: string; notes: string | null; fields: Json }
export type NotesChange = { notes: string } | { fields: NotesField[] }

export const designNotesQuery = (designId: string) =>
  backendQuery<NotesRow[]>(['design-notes', designId], () =>
    backendClient.from('design_notes').select('element_id, notes, fields').eq('design_id', designId),
  )

const partsOf = (value: unknown) => (isObject(value) ? value : {})

const fieldsOf = (fields: unknown): NotesField[] =>
  (Array.isArray(fields) ? fields : []).map((field) => {
    const { name, value } = partsOf(field)
    return { name: jsonText(name), value: jsonText(value) }
  })

/** What stands there for the design ('') or an element. Older notes lie beside the pages, and count until others are written. */
export function notesOf(rows: NotesRow[], elementId: string, older?: unknown): { notes: string; fields: NotesField[] } {
  const row = rows.find(({ element_id }) => element_id === elementId)
  const all = partsOf(older)
  const before = elementId ? partsOf(partsOf(all.elements)[elementId]) : all
  return { notes: row?.notes ?? jsonText(before.notes), fields: fieldsOf(row?.fields ?? before.fields) }
}

/** The rows with other notes for these elements; all else stays. */
export const withNotes = (rows: NotesRow[], elementIds: string[], change: NotesChange): NotesRow[] => [
  ...rows.filter(({ element_id }) => !elementIds.includes(element_id)),
  ...elementIds.map((element_id) => {
    const known = rows.find((row) => row.element_id === element_id)
    return { element_id, notes: null, fields: null, ...known, ...change }
  }),
]

/** Keeps notes of the design ('') or of several elements alike, now or once there is a connection. */
export const keepNotes = (designId: string, elementIds: string[], change: NotesChange, label: string) =>
  writeRow({
    kind: 'call',
    resource: 'note_design',
    label,
    madeId: designId,
    values: { p_design_id: designId, p_element_ids: elementIds, p_change: change },
  })
