import type { Schema } from '@tiptap/pm/model'
import {
  ContentType,
  createDeleteSet,
  createID,
  type Doc,
  getItem,
  type ID,
  isDeleted,
  Item,
  XmlElement,
  XmlText,
} from 'yjs'
import type { Copies } from './copies'
import { contentOf, copyOf, type DeleteSet, lineOf as parentLineOf, stands } from './sharedLines'

/** How letters look, as bold or with a link. */
export type Look = { [name: string]: unknown }
/** Words that went with their line, or a picture in it. */
export type Words = { id: ID; length: number; content: string | XmlElement; look: Look }
type Spot = { text: XmlText; index: number }

export type Places = ReturnType<typeof createPlaces>

/** Finds the lines and letters that stand on, and puts words beside them. */
export function createPlaces(ydoc: Doc, schema: Schema, copies: Copies) {
  const isLine = ({ content }: Item): boolean =>
    content instanceof ContentType &&
    content.type instanceof XmlElement &&
    schema.nodes[content.type.nodeName]?.isTextblock === true
  const lineOf = (item: Item): XmlElement | undefined => {
    const line = parentLineOf(item)
    return line?._item && isLine(line._item) ? line : undefined
  }
  const itemOf = (id: ID): Item | undefined => {
    const item = getItem(ydoc.store, id)
    return item instanceof Item ? item : undefined
  }

  /** The copy of a letter or a line that stands on. */
  function standing(id: ID, dropped: DeleteSet): ID | undefined {
    return copies
      .family(id)
      .filter((one) => copies.stands(one) && !isDeleted(dropped, one))
      .toSorted(copies.compare)[0]
  }

  function elementOf(id: ID | undefined): XmlElement | undefined {
    const { content } = (id && itemOf(id)) ?? {}
    return content instanceof ContentType && content.type instanceof XmlElement ? content.type : undefined
  }

  function beside(letter: ID, isBefore: boolean): Spot | undefined {
    const item = itemOf(letter)
    const { parent } = item ?? {}
    if (!item) return undefined
    if (parent instanceof XmlText) {
      let index = letter.clock - item.id.clock + Number(!isBefore)
      for (let left = item.left; left; left = left.left) if (left.countable && !left.deleted) index += left.length
      return { text: parent, index }
    }
    if (!(parent instanceof XmlElement) || !(item.content instanceof ContentType)) return undefined
    const place = parent.toArray().indexOf(item.content.type as XmlElement) + Number(!isBefore)
    const next = parent.get(place)
    if (next instanceof XmlText) return { text: next, index: 0 }
    const text = new XmlText()
    parent.insert(place, [text])
    return { text, index: 0 }
  }
  function atStart(line: ID): Spot | undefined {
    const element = elementOf(line)
    const first = element?.get(0)
    if (first instanceof XmlText) return { text: first, index: 0 }
    const text = new XmlText()
    element?.insert(0, [text])
    return element && { text, index: 0 }
  }

  /** Lines that went with what held them, though whoever took that away did not know them. */
  const homeless = new Set<XmlElement>()
  /** Makes a line anew in its place, with what held it. */
  function bringHome(line: XmlElement): void {
    homeless.delete(line)
    let whole = copyOf(line)
    const made = [{ from: line, to: whole }]
    let last = line
    let { parent } = line
    let host: XmlElement | undefined
    while (parent instanceof XmlElement && parent._item) {
      host = elementOf(standing(parent._item.id, createDeleteSet()))
      if (host) break
      const around = copyOf(parent)
      around.insert(0, [whole])
      made.push({ from: parent, to: around })
      ;[whole, last, parent] = [around, parent, parent.parent]
    }
    let index = 0
    for (let item = last._item?.left; item; item = item.left) index += Number(!item.deleted)
    const isCopy = host && host !== parent
    const place = host ?? ydoc.getXmlFragment('default')
    place.insert(isCopy ? place.length : index, [whole])
    copies.write(
      made.flatMap(({ from, to }) =>
        from._item && to._item ? { from: from._item.id, to: to._item.id, length: 1, isParted: false } : [],
      ),
    )
  }

  /** Where words belong now, by the nearest letter that stands on. */
  function findSpot(id: ID, dropped: DeleteSet): Spot | undefined {
    const item = itemOf(id)
    const line = item && lineOf(item)
    if (!item || !line?._item) return undefined
    if (homeless.has(line)) bringHome(line)
    const content = [...contentOf(line, () => true)]
    const at = content.indexOf(item)
    for (let index = at; index >= 0; index--) {
      const left = content[index]
      if (!left) continue
      const last = index === at ? id.clock - 1 : left.id.clock + left.length - 1
      for (let clock = last; clock >= left.id.clock; clock--) {
        const near = standing(createID(left.id.client, clock), dropped)
        if (near) return beside(near, false)
      }
    }
    const start = standing(line._item.id, dropped)
    if (start) return atStart(start)
    for (const right of content.slice(at))
      for (let clock = right.id.clock; clock < right.id.clock + right.length; clock++) {
        const near = standing(createID(right.id.client, clock), dropped)
        if (near) return beside(near, true)
      }
    return undefined
  }

  /** Their line is gone for all that is known: another change may bring it. */
  let unplaced: Words[] = []
  function putBack({ id, length, content, look }: Words, dropped: DeleteSet): void {
    const spot = findSpot(id, dropped)
    if (!spot) return void unplaced.push({ id, length, content, look })
    const { text, index } = spot
    if (typeof content === 'string') text.insert(index, content, look)
    else if (text.parent instanceof XmlElement)
      text.parent.insert(text.parent.toArray().indexOf(text) + Number(index > 0), [content])
    let left = index
    const found =
      typeof content === 'string'
        ? [...contentOf(text, stands)].find((item) => (left -= item.length) < 0)
        : (content._item ?? undefined)
    if (!found) return
    const offset = typeof content === 'string' ? left + found.length : 0
    const to = createID(found.id.client, found.id.clock + offset)
    copies.write([{ from: id, to, length, isParted: false }])
  }

  return {
    isLine,
    lineOf,
    itemOf,
    elementOf,
    standing,
    homeless,
    beside,
    putBack,
    /** What found no place until now, and stands nowhere else. */
    takeUnplaced(): Words[] {
      const words = unplaced.filter(({ id }) => !standing(id, createDeleteSet()))
      unplaced = []
      return words
    },
  }
}
