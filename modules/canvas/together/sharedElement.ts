import { markupOfText, showText } from '~/shared/drawing/elements/text/textLinesField'
import { readText } from '~/shared/drawing/elements/text/readText'
import { hasMarkup } from '~/shared/drawing/elements/text/textLines'
import { elementWithAddresses } from '~/shared/drawing/media/withMediaAddresses'
import type { DesignPage, PageBackground } from '~/shared/drawing/page/designPage'
import type { CanvasElement, TableCell, TableConfig } from '~/shared/drawing/page/element'
import { cellName, withWordsOfCells } from '~/packages/core/designs/sharedDesign'
import { cleanHtml } from '~/shared/markup/cleanMarkup'

/** What a record holds besides its id, in the form in which people share it. */
export type Fields = { [field: string]: unknown }

type Pictured = { imageSrc?: string; imageStorageKey?: string }

/** Addresses of stored files end after a while, and one that is still being stored opens for nobody else. */
function withoutAddress<T extends Pictured>(record: T): T {
  const { imageSrc, ...others } = record
  return imageSrc && (record.imageStorageKey || imageSrc.startsWith('blob:')) ? (others as T) : record
}

/** Without words, which have fields of their own. */
const plainTable = (table: TableConfig): TableConfig => ({
  ...table,
  cells: table.cells.map((row) => row.map(({ text: _text, ...cell }) => withoutAddress<TableCell>(cell))),
})

const wordsOfCells = ({ cells }: TableConfig): Fields =>
  Object.fromEntries(
    cells
      .flatMap((line, row) => line.map(({ text }, column) => [cellName(row, column), text]))
      .filter(([, text]) => text !== undefined),
  )

function fieldsOfElement(element: CanvasElement): Fields {
  const { id: _id, videoSrc, tableConfig, x, y, parentId, ...others } = withoutAddress(element)
  const fields: Fields = {
    ...others,
    // A place means something only in its container: whoever moves an element and whoever groups it never mix both.
    place: [x ?? null, y ?? null, parentId ?? null],
    ...(videoSrc && !element.videoStorageKey && { videoSrc }),
    ...(tableConfig && { tableConfig: plainTable(tableConfig), ...wordsOfCells(tableConfig) }),
  }
  if (element.type !== 'text') return fields
  // The other two forms of a text follow from its markup: kept beside it, they would not fit after two changes at once.
  const { text: _text, content: _content, ...rest } = fields
  return { ...rest, richText: markupOfText(element) }
}

const known = new WeakMap<object, Fields>()

function remembered<T extends object>(record: T, read: (record: T) => Fields): Fields {
  const fields = known.get(record) ?? read(record)
  known.set(record, fields)
  return fields
}

export const sharedFields = (element: CanvasElement): Fields => remembered(element, fieldsOfElement)

const isPlace = (place: unknown): place is [number | null, number | null, string | null] => Array.isArray(place)

/** An element from its shared fields. The addresses of its stored files are still missing. */
export function elementFrom(id: string, { place, ...shared }: Fields): CanvasElement {
  const [x, y, parentId] = isPlace(place) ? place : []
  const fields: Partial<CanvasElement> = Object.fromEntries(
    Object.entries(shared).filter(([field]) => !field.startsWith('cell ')),
  )
  const { tableConfig } = fields
  const placed = {
    ...fields,
    ...(tableConfig && { tableConfig: { ...tableConfig, cells: withWordsOfCells(tableConfig.cells, shared) } }),
    id,
    ...(typeof x === 'number' && { x }),
    ...(typeof y === 'number' && { y }),
    ...(parentId && { parentId }),
  }
  const { richText = '', ...others } = placed as CanvasElement
  if (others.type !== 'text') return placed as CanvasElement
  const root = document.createElement('div')
  root.innerHTML = cleanHtml(richText)
  const element = { ...others, ...(hasMarkup(richText) ? { richText } : { text: root.textContent }) }
  showText(root, element)
  const read = { ...element, ...readText(root, element) }
  return Object.fromEntries(Object.entries(read).filter(([, value]) => value !== undefined)) as CanvasElement
}

/** The stored files of an element, each with the address from which this browser loads it. */
const filesOf = ({ imageStorageKey, imageSrc, videoStorageKey, videoSrc, tableConfig }: CanvasElement): Pictured[] => [
  { imageStorageKey, imageSrc },
  { imageStorageKey: videoStorageKey, imageSrc: videoSrc },
  ...(tableConfig?.cells.flat() ?? []),
]

export const lacksAddress = (element: CanvasElement): boolean =>
  filesOf(element).some((file) => file.imageStorageKey && !file.imageSrc)

/** An element that others have changed still shows the files that it showed. */
export function withKnownAddresses(element: CanvasElement, known: CanvasElement | undefined): CanvasElement {
  if (!known || !lacksAddress(element)) return element
  const addresses = filesOf(known).flatMap(({ imageStorageKey: key, imageSrc }) =>
    key && imageSrc ? [[key, imageSrc]] : [],
  )
  return elementWithAddresses(element, Object.fromEntries(addresses))
}

/** Rows and columns that come or go take the words of all cells along. Older documents have them in the table only. */
export const withAllCells = (fields: Fields, { tableConfig }: CanvasElement): Fields =>
  fields.tableConfig && tableConfig ? { ...wordsOfCells(tableConfig), ...fields } : fields

/** What is said of a page itself. */
export const sharedPageFields = (page: DesignPage): Fields =>
  remembered(page, ({ id: _id, elements: _elements, background, ...fields }) => ({
    ...fields,
    ...(background && { background: withoutAddress<PageBackground>(background) }),
  }))
