import { simpleDiffString } from 'lib0/diff'
import { type Doc, Map as SharedMap, Text as SharedText } from 'yjs'
import { replacedElements } from '~/shared/drawing/settling/replacedElements'
import { settleLevels } from '~/shared/drawing/settling/settleChange'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { singleRules, togetherAgain, wholeRules } from '~/shared/drawing/permissions/singleRules'
import {
  bringBack,
  elementsOf,
  fieldsIn,
  isDeleted,
  markDeleted,
  orderOf,
  pageList,
  presentElements,
  presentPages,
  sharedMetadata,
  type SharedRecord,
} from '~/packages/core/designs/sharedDesign'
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

/**
 * Elements and pages as this page knew them when they were deleted. What brings one back changes only what differs from that, and
 * leaves alone what others have written in it since.
 */
const partedElements = new WeakMap<SharedRecord, CanvasElement>()
const partedPages = new WeakMap<SharedRecord, DesignPage>()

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
    const [previous, record] = [former.get(element.id), shared.get(element.id)]
    former.delete(element.id)
    if (previous) {
      if (previous !== element) write(previous, element)
    } else if (record) {
      bringBack(record)
      write(partedElements.get(record) ?? elementFrom(element.id, fieldsIn(record)), element)
    } else shared.set(element.id, newRecord(sharedFields(element)))
  }
  for (const [id, element] of former) {
    const record = shared.get(id)
    if (!record || isDeleted(record)) continue
    partedElements.set(record, element)
    markDeleted(record)
  }
  writeOrder(
    orderOf(ydoc, pageId),
    after.map(({ id }) => id),
  )
}

const idIn = (record: SharedRecord) => String(record.get('id'))

/** The records of pages by their ids. Two people may have brought in the same one: the first place counts. */
const pageRecords = (ydoc: Doc) =>
  new Map(
    pageList(ydoc)
      .toArray()
      .toReversed()
      .map((record) => [idIn(record), record]),
  )

function addPage(ydoc: Doc, page: DesignPage, order: number): SharedRecord {
  const record = newRecord({ ...sharedPageFields(page), id: page.id, order })
  pageList(ydoc).push([record])
  writeElements(ydoc, page.id, [], page.elements)
  return record
}

/**
 * Lays what is new into the document as if it were deleted already. So a step of undo says only whether it is there, and takes along
 * nothing that others write in it. Gives back the pages on which something comes back that was there before.
 */
export function layNew(ydoc: Doc, before: DesignPage[], after: DesignPage[]): string[] {
  const former = new Map(before.map((page) => [page.id, page]))
  const records = pageRecords(ydoc)
  return after.flatMap((page, order) => {
    const [known, record] = [former.get(page.id), records.get(page.id)]
    if (known === page || (known && replacedElements(known.elements, page.elements))) return []
    if (!known && record) return page.id
    if (!known) {
      const added = addPage(ydoc, page, order)
      markDeleted(added)
      partedPages.set(added, page)
      return []
    }
    const ids = new Set(known.elements.map(({ id }) => id))
    const shared = elementsOf(ydoc, page.id)
    const coming = page.elements.filter(({ id }) => !ids.has(id))
    const returning = coming.filter(({ id }) => shared.has(id))
    for (const element of coming) {
      if (shared.has(element.id)) continue
      const added = newRecord(sharedFields(element))
      markDeleted(added)
      shared.set(element.id, added)
      partedElements.set(added, element)
    }
    return returning.length > 0 ? page.id : []
  })
}

/** Writes what changed between two states of the pages, and nothing else. */
export function writePages(ydoc: Doc, before: DesignPage[], after: DesignPage[]): void {
  const former = new Map(before.map((page) => [page.id, page]))
  const records = pageRecords(ydoc)
  for (const [order, page] of after.entries()) {
    const [known, record] = [former.get(page.id), records.get(page.id)]
    former.delete(page.id)
    if (!record) {
      // An older log no longer holds what somebody else has deleted.
      if (!known) addPage(ydoc, page, order)
      continue
    }
    if (!known) bringBack(record)
    const previous = known ?? partedPages.get(record) ?? readPage(ydoc, record)
    if (before[order]?.id !== page.id && record.get('order') !== order) record.set('order', order)
    if (previous === page) continue
    const fields = differingFields(sharedPageFields(previous), sharedPageFields(page)) ?? {}
    for (const [field, value] of Object.entries(fields)) writeField(record, field, value)
    if (previous.elements !== page.elements) writeElements(ydoc, page.id, previous.elements, page.elements)
  }
  for (const record of pageList(ydoc)) {
    const page = former.get(idIn(record))
    if (!page || isDeleted(record)) continue
    partedPages.set(record, page)
    markDeleted(record)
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
  const shared = presentElements(ydoc, pageId)
  const known = new Map(current.map((element) => [element.id, element]))
  if (known.size > 0) {
    for (const [id, record] of elementsOf(ydoc, pageId)) {
      const element = known.get(id)
      if (element && !shared.has(id)) partedElements.set(record, element)
    }
  }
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

/** A page as it lies in the shared document; the very same record where nothing of it changed. */
function readPage(ydoc: Doc, record: SharedRecord, known?: DesignPage, changed?: ChangedElements): DesignPage {
  const { id: _, order: _order, ...fields } = fieldsIn(record)
  const id = idIn(record)
  const isUntouched = known && changed && !changed.has(id)
  const elements = isUntouched
    ? known.elements
    : rebuildPageElements(ydoc, known?.elements ?? [], known && changed?.get(id), id).elements
  if (known && !differingFields(sharedPageFields(known), fields))
    return elements === known.elements ? known : { ...known, elements }
  const { background } = known ?? {}
  const next = { ...fields, id, elements } as DesignPage
  const isSamePicture = next.background?.imageStorageKey === background?.imageStorageKey
  if (next.background && isSamePicture && background?.imageSrc) next.background.imageSrc ??= background.imageSrc
  return next
}

/** The pages as they lie in the shared document. Those that did not change stay the same records. */
export function readPages(ydoc: Doc, current: DesignPage[], changed?: ChangedElements): DesignPage[] {
  const known = new Map(current.map((page) => [page.id, page]))
  const pages = new Map<string, DesignPage>()
  for (const record of presentPages(ydoc)) {
    const id = idIn(record)
    if (!pages.has(id)) pages.set(id, readPage(ydoc, record, known.get(id), changed))
  }
  for (const record of pageList(ydoc)) {
    const page = known.get(idIn(record))
    if (page && !pages.has(page.id)) partedPages.set(record, page)
  }
  const read = [...pages.values()]
  const isSame = read.length === current.length && read.every((page, place) => page === current[place])
  return isSame ? current : read
}

export function readMetadata(ydoc: Doc, current: DesignMetadata): DesignMetadata {
  const metadata = togetherAgain(sharedMetadata(ydoc).toJSON())
  return isSameValue(metadata, current) ? current : metadata
}
