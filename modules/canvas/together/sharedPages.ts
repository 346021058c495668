import { simpleDiffString } from 'lib0/diff'
import { type Doc, Map as SharedMap, Text as SharedText } from 'yjs'
import { replacedElements } from '~/shared/drawing/settling/replacedElements'
import { settleLevels } from '~/shared/drawing/settling/settleChange'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { singleRules, togetherAgain, wholeRules } from '~/shared/drawing/permissions/singleRules'
import { readOrder, writeOrder } from './elementOrder'
import { differingFields, isSameValue } from './differingFields'
import {
  elementFrom,
  type Fields,
  sharedFields,
  sharedPageFields,
  withAllCells,
  withKnownAddresses,
} from './sharedElement'

// How a design lies in the shared document: a list of pages, and for each page its elements by their ids and their order.

type SharedRecord = SharedMap<unknown>

export const pageList = (ydoc: Doc) => ydoc.getArray<SharedRecord>('pages')
export const elementsOf = (ydoc: Doc, pageId: string) => ydoc.getMap<SharedRecord>(`elements:${pageId}`)
export const orderOf = (ydoc: Doc, pageId: string) => ydoc.getArray<string>(`order:${pageId}`)
export const sharedMetadata = (ydoc: Doc) => ydoc.getMap<unknown>('metadata')

/** In these several people write at once. */
const textFields = new Set(['richText', 'text'])

function writeField(record: SharedRecord, field: string, value: unknown): void {
  if (value === undefined || value === null) return record.delete(field)
  if (!textFields.has(field) || typeof value !== 'string') {
    record.set(field, value)
    return undefined
  }
  const written = record.get(field)
  if (!(written instanceof SharedText)) {
    record.set(field, new SharedText(value))
    return undefined
  }
  // Only the part that changed, so that others can write beside it.
  const { index, remove, insert } = simpleDiffString(written.toJSON(), value)
  if (remove) written.delete(index, remove)
  if (insert) written.insert(index, insert)
  return undefined
}

const fieldsIn = (record: SharedRecord): Fields => record.toJSON()

function newRecord(fields: Fields): SharedRecord {
  const record: SharedRecord = new SharedMap()
  for (const [field, value] of Object.entries(fields)) {
    if (value === undefined || value === null) continue
    record.set(field, textFields.has(field) && typeof value === 'string' ? new SharedText(value) : value)
  }
  return record
}

/** Writes some fields of an element; nothing where somebody has deleted it. */
export function writeElementFields(ydoc: Doc, elementId: string, fields: Fields, pageId: string): void {
  const record = elementsOf(ydoc, pageId).get(elementId)
  if (record) for (const [field, value] of Object.entries(fields)) writeField(record, field, value)
}

function writeElements(ydoc: Doc, pageId: string, before: CanvasElement[], after: CanvasElement[]): void {
  const replaced = replacedElements(before, after)
  const old = new Map(replaced ?? before.map((element) => [element, element]))
  const shared = elementsOf(ydoc, pageId)
  const write = (previous: CanvasElement, next: CanvasElement) => {
    const fields = differingFields(sharedFields(previous), sharedFields(next))
    if (fields) writeElementFields(ydoc, next.id, withAllCells(fields, next), pageId)
  }
  if (replaced) {
    for (const [previous, next] of old) write(previous, next)
    return
  }
  const former = new Map(before.map((element) => [element.id, element]))
  for (const element of after) {
    const previous = former.get(element.id)
    if (!previous) shared.set(element.id, newRecord(sharedFields(element)))
    else if (previous !== element) write(previous, element)
    former.delete(element.id)
  }
  for (const id of former.keys()) shared.delete(id)
  writeOrder(
    orderOf(ydoc, pageId),
    after.map(({ id }) => id),
  )
}

const idIn = (record: SharedRecord) => String(record.get('id'))

/** The pages as they follow each other. The place of each is a field, since a list cannot move what it holds. */
const inPlace = (ydoc: Doc): SharedRecord[] =>
  pageList(ydoc)
    .toArray()
    .toSorted((first, second) => Number(first.get('order')) - Number(second.get('order')))

/** Writes what changed between two states of the pages, and nothing else. */
export function writePages(ydoc: Doc, before: DesignPage[], after: DesignPage[]): void {
  const list = pageList(ydoc)
  const former = new Map(before.map((page) => [page.id, page]))
  const records = new Map(list.toArray().map((record) => [idIn(record), record]))
  for (const [order, page] of after.entries()) {
    const previous = former.get(page.id)
    former.delete(page.id)
    const record = records.get(page.id)
    if (!record) {
      // Deleted by somebody else: only a new page is added.
      if (previous) continue
      list.push([newRecord({ ...sharedPageFields(page), id: page.id, order })])
      writeElements(ydoc, page.id, [], page.elements)
      continue
    }
    if (before[order]?.id !== page.id && record.get('order') !== order) record.set('order', order)
    if (!previous || previous === page) continue
    const fields = differingFields(sharedPageFields(previous), sharedPageFields(page)) ?? {}
    for (const [field, value] of Object.entries(fields)) writeField(record, field, value)
    if (previous.elements !== page.elements) writeElements(ydoc, page.id, previous.elements, page.elements)
  }
  for (let place = list.length - 1; place >= 0; place -= 1) {
    const id = idIn(list.get(place))
    if (!former.has(id)) continue
    list.delete(place)
    elementsOf(ydoc, id).clear()
    orderOf(ydoc, id).delete(0, orderOf(ydoc, id).length)
  }
}

export function writeMetadata(ydoc: Doc, before: DesignMetadata, after: DesignMetadata): void {
  const shared = sharedMetadata(ydoc)
  // Older documents keep all rules of elements as one value.
  if (shared.has(wholeRules)) {
    const known = singleRules(togetherAgain(shared.toJSON()))
    shared.delete(wholeRules)
    for (const [field, value] of Object.entries(known)) if (!shared.has(field)) shared.set(field, value)
  }
  for (const [field, value] of Object.entries(differingFields(singleRules(before), singleRules(after)) ?? {})) {
    if (value === undefined) shared.delete(field)
    else shared.set(field, value)
  }
}

type Stored = { pages: DesignPage[]; metadata: DesignMetadata }

export function fillDesign(ydoc: Doc, { pages, metadata }: Stored): void {
  writePages(ydoc, [], pages)
  writeMetadata(ydoc, {}, metadata)
}

/** The record as it is known here stays where nobody has changed it. */
function readElement(id: string, record: SharedRecord, known: CanvasElement | undefined): CanvasElement {
  const fields = fieldsIn(record)
  return known && !differingFields(sharedFields(known), fields)
    ? known
    : withKnownAddresses(elementFrom(id, fields), known)
}

type Rebuilt = { elements: CanvasElement[]; changed: boolean }

/**
 * The elements of a page after others have changed some of them; all are compared where it is not known which. Every other
 * record stays the very same.
 */
export function rebuildPageElements(
  ydoc: Doc,
  current: CanvasElement[],
  changedIds: ReadonlySet<string> | undefined,
  pageId: string,
): Rebuilt {
  const shared = elementsOf(ydoc, pageId)
  const known = new Map(current.map((element) => [element.id, element]))
  const read = (id: string) => {
    const [record, element] = [shared.get(id), known.get(id)]
    if (!record || (element && changedIds && !changedIds.has(id))) return element ?? []
    return readElement(id, record, element)
  }
  const order = readOrder(orderOf(ydoc, pageId), shared.keys())
  const isSameOrder = order.length === current.length && order.every((id, place) => id === current[place]?.id)
  const rebuilt = order.flatMap(read)
  const elements = isSameOrder ? rebuilt : settleLevels(rebuilt)
  const changed = !isSameOrder || elements.some((element, place) => element !== current[place])
  return { elements: changed ? elements : current, changed }
}

/** Ids of changed elements by their page; a page without them is compared as a whole. */
export type ChangedElements = ReadonlyMap<string, ReadonlySet<string> | undefined>

/** The pages as they lie in the shared document. Those that did not change stay the same records. */
export function readPages(ydoc: Doc, current: DesignPage[], changed?: ChangedElements): DesignPage[] {
  const known = new Map(current.map((page) => [page.id, page]))
  const seen = new Set<string>()
  const pages = inPlace(ydoc).flatMap((record) => {
    const { id: _, order: _order, ...fields } = fieldsIn(record)
    const id = idIn(record)
    if (seen.has(id)) return []
    seen.add(id)
    const page = known.get(id)
    const isKept = page && !differingFields(sharedPageFields(page), fields)
    const isUntouched = page && changed && !changed.has(id)
    const elements = isUntouched
      ? page.elements
      : rebuildPageElements(ydoc, page?.elements ?? [], page && changed?.get(id), id).elements
    if (isKept) return elements === page.elements ? page : { ...page, elements }
    const { background } = page ?? {}
    const next = { ...fields, id, elements } as DesignPage
    const isSamePicture = next.background?.imageStorageKey === background?.imageStorageKey
    if (next.background && isSamePicture && background?.imageSrc) next.background.imageSrc ??= background.imageSrc
    return next
  })
  const isSame = pages.length === current.length && pages.every((page, place) => page === current[place])
  return isSame ? current : pages
}

export function readMetadata(ydoc: Doc, current: DesignMetadata): DesignMetadata {
  const metadata = togetherAgain(sharedMetadata(ydoc).toJSON())
  return isSameValue(metadata, current) ? current : metadata
}
