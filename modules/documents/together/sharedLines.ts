import type { Node } from '@tiptap/pm/model'
import { ContentType, createDeleteSet, type ID, Item, mergeDeleteSets, XmlElement, XmlText } from 'yjs'

export type DeleteSet = ReturnType<typeof createDeleteSet>

/** Which of the letters that were ever written are meant. */
export type Standing = (item: Item) => boolean
export const stands: Standing = ({ deleted }) => !deleted

/** A picture, a field or a note takes one place in its line. */
export const sizeOf = ({ content, length }: Item): number => (content instanceof ContentType ? 1 : length)

/** The line in which a letter stands, or the picture of a line. */
export function lineOf({ parent, content, countable, parentSub }: Item): XmlElement | undefined {
  if (!countable || parentSub !== null) return undefined
  if (parent instanceof XmlText) return parent.parent instanceof XmlElement ? parent.parent : undefined
  const isInLine = content instanceof ContentType && content.type instanceof XmlElement
  return isInLine && parent instanceof XmlElement ? parent : undefined
}

/** The letters and pictures of a line. */
export function* contentOf(parent: XmlElement | XmlText, isStanding: Standing): Generator<Item> {
  for (let item = parent._start; item; item = item.right) {
    if (!item.countable) continue
    if (item.content instanceof ContentType && item.content.type instanceof XmlText)
      yield* contentOf(item.content.type, isStanding)
    else if (isStanding(item)) yield item
  }
}

/** The node of a shared element, and where it begins. */
export function findNode(doc: Node, element: XmlElement, isStanding: Standing): { node: Node; at: number } | undefined {
  const parent =
    element.parent instanceof XmlElement ? findNode(doc, element.parent, isStanding) : { node: doc, at: -1 }
  let index = 0
  for (let item = element._item?.left; item; item = item.left) if (isStanding(item)) index++
  const node = parent?.node.maybeChild(index)
  if (!parent || !node) return undefined
  let at = parent.at + 1
  for (const child of parent.node.children.slice(0, index)) at += child.nodeSize
  return { node, at }
}

/** Where a letter begins in the text that is shown. */
export function placeOf(doc: Node, { parent }: Item, { client, clock }: ID): number | undefined {
  const line = parent instanceof XmlText ? parent.parent : parent
  const found = line instanceof XmlElement ? findNode(doc, line, stands) : undefined
  if (!found || !(line instanceof XmlElement)) return undefined
  let at = found.at + 1
  for (const item of contentOf(line, stands)) {
    const offset = clock - item.id.clock
    if (item.id.client === client && offset >= 0 && offset < item.length) return at + offset
    at += sizeOf(item)
  }
  return undefined
}

export const setOf = (letters: { id: ID; length: number }[]): DeleteSet => {
  const set = createDeleteSet()
  for (const { id, length } of letters) {
    const known = set.clients.get(id.client) ?? []
    known.push({ clock: id.clock, len: length })
    set.clients.set(id.client, known)
  }
  return mergeDeleteSets([set])
}

/** A picture or a field of a line, once more. */
export function copyOf(element: XmlElement): XmlElement {
  const copy = new XmlElement(element.nodeName)
  for (const [name, item] of element._map) copy.setAttribute(name, item.content.getContent().at(-1))
  return copy
}
