import type { Doc, Map as SharedMap } from 'yjs'

// How a design lies in the document that people write together: a list of pages, and for each page its elements by their ids and
// their order. Page and server read it by this.

export type SharedRecord = SharedMap<unknown>
type Fields = { [field: string]: unknown }

/** The name of this form, in that of the log. Pages that know only an older one are kept out, as they would misread it. */
export const designForm = '2'
/** Logs that name no form lie in the first one, or belong to something else than a design. */
export const formOfLog = (log: string): string | undefined => log.split(' ')[1]

export const pageList = (ydoc: Doc) => ydoc.getArray<SharedRecord>('pages')
export const elementsOf = (ydoc: Doc, pageId: string) => ydoc.getMap<SharedRecord>(`elements:${pageId}`)
export const orderOf = (ydoc: Doc, pageId: string) => ydoc.getArray<string>(`order:${pageId}`)
export const sharedMetadata = (ydoc: Doc) => ydoc.getMap<unknown>('metadata')

/**
 * Says that an element or a page was deleted, and when. All else of it stays, so that it comes back with what others wrote in it
 * meanwhile. The blank keeps it apart from the fields of elements.
 */
const deletedAt = 'deleted at'
export const isDeleted = (record: SharedRecord): boolean => record.has(deletedAt)
export const markDeleted = (record: SharedRecord): void => void record.set(deletedAt, Date.now())
export const bringBack = (record: SharedRecord): void => record.delete(deletedAt)

/** What is said of an element or a page, apart from whether it is there. */
export function fieldsIn(record: SharedRecord): Fields {
  const { [deletedAt]: _, ...fields }: Fields = record.toJSON()
  return fields
}

/** The elements that nobody has deleted, by their ids. */
export const presentElements = (ydoc: Doc, pageId: string): Map<string, SharedRecord> =>
  new Map([...elementsOf(ydoc, pageId)].filter(([, record]) => !isDeleted(record)))

/** The pages that nobody has deleted, as they follow each other. The place of each is a field, since a list cannot move what it holds. */
export const presentPages = (ydoc: Doc): SharedRecord[] =>
  pageList(ydoc)
    .toArray()
    .filter((record) => !isDeleted(record))
    .toSorted((first, second) => Number(first.get('order')) - Number(second.get('order')))

/** The words of each cell of a table stand beside it by themselves, so that several people can write in it. */
export const cellName = (row: number, column: number) => `cell ${row} ${column}`

export const withWordsOfCells = <Cell extends object>(cells: Cell[][], fields: Fields): Cell[][] =>
  cells.map((line, row) =>
    line.map((cell, column) => {
      const text = fields[cellName(row, column)]
      return typeof text === 'string' ? { ...cell, text } : cell
    }),
  )
