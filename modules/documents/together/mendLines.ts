import type { Schema } from '@tiptap/pm/model'
import {
  ContentFormat,
  ContentString,
  ContentType,
  createID,
  type Doc,
  type ID,
  isDeleted,
  Item,
  iterateDeletedStructs,
  type Transaction,
  XmlElement,
  XmlText,
} from 'yjs'
import type { Copies } from './copies'
import type { Look, Places, Words } from './placeWords'
import { contentOf, copyOf, type DeleteSet, setOf, type Standing, stands } from './sharedLines'

/** The origins of what this page mends: one's own words are a step that can be undone. */
export const ownWords = 'ownWords'
export const mending = 'mending'

/** A text remembers where its letters stand, and does not hear of single ones that are deleted. */
function forgetPlaces(parent: Item['parent']): void {
  if (parent instanceof XmlText && parent._searchMarker) parent._searchMarker.length = 0
}

/** How a letter looks, with what a change has just taken away. */
export function lookOf({ parent }: Item, until: Item, stood: Standing): Look {
  const look: Look = {}
  if (!(parent instanceof XmlText)) return look
  for (let item = parent._start; item && item !== until; item = item.right)
    if (item.content instanceof ContentFormat && stood(item)) {
      const { key, value } = item.content
      if (value === null) delete look[key]
      else look[key] = value
    }
  return look
}

/** Puts lost words where they belong, and takes away what stands twice. */
export function createMending(ydoc: Doc, schema: Schema, copies: Copies, places: Places) {
  const { isLine, itemOf, lineOf, putBack } = places

  /** Whether what holds a line may do without it. */
  function takeAway(transaction: Transaction, element: XmlElement): void {
    const { parent, _item: item } = element
    if (!item || item.deleted || !parent) return
    const type = parent instanceof XmlElement ? schema.nodes[parent.nodeName] : schema.topNodeType
    const rest = (parent as XmlElement).toArray().filter((child) => child !== element)
    let match = type?.contentMatch
    for (const child of rest)
      match = (child instanceof XmlElement && match?.matchType(schema.nodes[child.nodeName] as never)) || undefined
    if (match?.validEnd) item.delete(transaction)
    else if (rest.length === 0 && parent instanceof XmlElement && !type?.spec.isolating) takeAway(transaction, parent)
  }

  function readWords(letters: DeleteSet, transaction: Transaction, stood: Standing): Words[] {
    const words: Words[] = []
    iterateDeletedStructs(transaction, letters, (item) => {
      if (!(item instanceof Item) || !lineOf(item)) return
      const { id, length, content } = item
      if (content instanceof ContentString)
        words.push({ id, length, content: content.str, look: lookOf(item, item, stood) })
      else if (content instanceof ContentType && content.type instanceof XmlElement && !isLine(item))
        words.push({ id, length, content: copyOf(content.type), look: {} })
    })
    return inOrder(words)
  }

  /** Each line from its beginning, so that words follow those before them. */
  function inOrder(words: Words[]): Words[] {
    const places = new Map<Item, number>()
    const lines = new Set(words.map(({ id }) => itemOf(id)).map((item) => item && lineOf(item)))
    for (const line of lines) if (line) for (const item of contentOf(line, () => true)) places.set(item, places.size)
    const placeOfWords = ({ id }: Words) => places.get(itemOf(id) as Item) ?? 0
    return words.toSorted((one, other) => placeOfWords(one) - placeOfWords(other))
  }

  /** Takes away what has a new place. Where there was none it stays. */
  function takeMoved(transaction: Transaction, letters: DeleteSet): void {
    iterateDeletedStructs(transaction, letters, (item) => {
      if (!(item instanceof Item) || item.deleted || !copies.hasBecome(item.id).some(copies.stands)) return
      item.delete(transaction)
      forgetPlaces(item.parent)
    })
  }

  /** Puts words where they belong, and takes away what stands twice or was erased. */
  function mend(lost: Words[], twice: ID[], origin: string): void {
    if (lost.length > 0) {
      const moved = setOf(lost)
      ydoc.transact(() => lost.forEach((words) => putBack(words, moved)), origin)
      ydoc.transact((transaction) => takeMoved(transaction, moved), mending)
    }
    if (twice.length === 0) return
    ydoc.transact((transaction) => {
      const dropped = setOf(twice.map((id) => ({ id, length: 1 })))
      const lines = new Set<XmlElement>()
      iterateDeletedStructs(transaction, dropped, (item) => {
        if (!(item instanceof Item) || item.deleted) return
        const line = isLine(item) ? ((item.content as ContentType).type as XmlElement) : lineOf(item)
        if (line) lines.add(line)
      })
      for (const line of lines) {
        // What was written in a line that stands twice goes to the one that stays.
        const isLeft = line._item && isDeleted(dropped, line._item.id)
        if (!isLeft) continue
        const rest: { id: ID; length: number }[] = []
        for (const { id, length } of contentOf(line, stands))
          for (let clock = id.clock; clock < id.clock + length; clock++) {
            const letter = createID(id.client, clock)
            const isAlone = copies
              .family(letter)
              .every((one) => !copies.stands(one) || (one.client === id.client && one.clock === clock))
            if (isAlone && !isDeleted(dropped, letter)) rest.push({ id: letter, length: 1 })
          }
        if (rest.length > 0) {
          const others = setOf(rest)
          for (const words of readWords(others, transaction, stands)) putBack(words, dropped)
          takeMoved(transaction, others)
        }
      }
      iterateDeletedStructs(transaction, dropped, (item) => {
        if (!(item instanceof Item) || item.deleted || isLine(item)) return
        item.delete(transaction)
        forgetPlaces(item.parent)
      })
      for (const line of lines) {
        const isLeft = line._item && (isDeleted(dropped, line._item.id) || copies.lineage(line._item.id).length === 0)
        if (isLeft && contentOf(line, stands).next().done) takeAway(transaction, line)
      }
    }, mending)
  }

  return { readWords, mend }
}
