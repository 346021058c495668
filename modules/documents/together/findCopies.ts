import type { Node } from '@tiptap/pm/model'
import { Plugin, PluginKey, type Transaction as Step } from '@tiptap/pm/state'
import { StepMap } from '@tiptap/pm/transform'
import {
  createID,
  type ID,
  isDeleted,
  Item,
  iterateDeletedStructs,
  type Transaction,
  UndoManager,
  XmlElement,
} from 'yjs'
import { changedLook } from './changedLook'
import type { Copied } from './copies'
import { contentOf, findNode, lineOf, sizeOf, type Standing, stands } from './sharedLines'

/** The text before a change, and what that moved. */
type Change = { before: Node; maps: StepMap[] }
type Piece = { offset: number; at: number; length: number }

const key = new PluginKey<Change>('ownChange')

/** The lines that stand whole within a range. */
function linesIn(doc: Node, from: number, to: number): { at: number; text: string; size: number }[] {
  const lines: ReturnType<typeof linesIn> = []
  if (to > from)
    doc.nodesBetween(from, to, (node, at) => {
      if (node.isTextblock && at >= from && at + node.nodeSize <= to)
        lines.push({ at: at + 1, text: node.textContent, size: node.content.size })
      return !node.isTextblock
    })
  return lines
}

/** Where a step moved letters. Some steps put a list in the place of a paragraph, with the same lines in it. */
function mapsOf({ docs, doc, mapping }: Step): StepMap[] {
  return mapping.maps.map((map, index) => {
    const ranges: number[] = []
    map.forEach((from, to, newFrom, newTo) => {
      const before = linesIn(docs[index] ?? doc, from, to)
      const after = before.length > 0 ? linesIn(docs[index + 1] ?? doc, newFrom, newTo) : []
      const isSame = before.every(({ text, size }, line) => text === after[line]?.text && size === after[line].size)
      let [old, next] = [from, newFrom]
      if (isSame && before.length === after.length)
        for (const [line, { at, size }] of before.entries()) {
          const start = after[line]?.at ?? next
          ranges.push(old, at - old, start - next)
          ;[old, next] = [at + size, start + size]
        }
      ranges.push(old, to - old, newTo - next)
    })
    return new StepMap(ranges)
  })
}

/** Remembers of each change where it moved the letters, until it is shared. */
export const ownChange = (): Plugin<Change> =>
  new Plugin<Change>({
    key,
    state: {
      init: (_config, { doc }) => ({ before: doc, maps: [] }),
      apply(tr, change, { doc }) {
        const earlier = tr.getMeta('appendedTransaction') ? change : { before: doc, maps: [] }
        // Where only the look changes, every letter keeps its place.
        const isMoved = tr.docChanged && !changedLook(tr)
        return isMoved ? { ...earlier, maps: [...earlier.maps, ...mapsOf(tr)] } : earlier
      },
    },
  })

/** Where letters stand after a change; those that it took away are left out. */
function follow(maps: StepMap[], at: number, length: number): Piece[] {
  let pieces: Piece[] = [{ offset: 0, at, length }]
  for (const map of maps) {
    const next: Piece[] = []
    for (const piece of pieces) {
      let { offset, at: start, length: left } = piece
      let moved = 0
      map.forEach((from, to, _newFrom, newTo) => {
        if (left > 0 && from > start) {
          const whole = Math.min(left, from - start)
          next.push({ offset, at: start + moved, length: whole })
          ;[offset, start, left] = [offset + whole, start + whole, left - whole]
        }
        const gone = Math.max(0, Math.min(left, to - start))
        ;[offset, start, left] = [offset + gone, start + gone, left - gone]
        if (start >= to) moved = newTo - to
      })
      if (left > 0) next.push({ offset, at: start + moved, length: left })
    }
    pieces = next
  }
  return pieces
}

type Written = { at: number; length: number; id: ID; line: XmlElement }

/** What this page has just written, by its place, and the lines that are new. */
function writtenIn(transaction: Transaction, doc: Node): { letters: Written[]; lines: Map<number, XmlElement> } {
  const { clientID, store } = transaction.doc
  const begin = transaction.beforeState.get(clientID) ?? 0
  const isNew: Standing = ({ id }) => id.client === clientID && id.clock >= begin
  const touched = new Set<XmlElement>()
  const own = store.clients.get(clientID) ?? []
  for (let index = own.length - 1; index >= 0; index--) {
    const struct = own[index]
    if (!struct || struct.id.clock + struct.length <= begin) break
    const line = struct instanceof Item && !struct.deleted ? lineOf(struct) : undefined
    if (line) touched.add(line)
    if (struct instanceof Item && 'type' in struct.content && struct.content.type instanceof XmlElement)
      touched.add(struct.content.type)
  }
  const letters: Written[] = []
  const lines = new Map<number, XmlElement>()
  for (const line of touched) {
    const found = line._item && !line._item.deleted ? findNode(doc, line, stands) : undefined
    if (!found?.node.isTextblock || !line._item) continue
    if (isNew(line._item)) lines.set(found.at, line)
    let at = found.at + 1
    for (const item of contentOf(line, stands)) {
      const old = Math.max(0, Math.min(item.length, begin - item.id.clock))
      const isPart = item.id.client === clientID && old < item.length
      if (isPart)
        letters.push({
          at: at + old,
          length: item.length - old,
          id: createID(clientID, item.id.clock + old),
          line,
        })
      at += sizeOf(item)
    }
  }
  return { letters: letters.toSorted((one, other) => one.at - other.at), lines }
}

/** What a change in the editor took out of one line and wrote anew in another. */
function copiedByEditor(transaction: Transaction, doc: Node, { before, maps }: Change): Copied[] {
  const isGone: Standing = ({ id }) => isDeleted(transaction.deleteSet, id)
  const isOld: Standing = ({ id }) => id.clock < (transaction.beforeState.get(id.client) ?? 0)
  const stood: Standing = (item) => isOld(item) && (!item.deleted || isGone(item))
  const torn = new Set<XmlElement>()
  iterateDeletedStructs(transaction, transaction.deleteSet, (struct) => {
    const line = struct instanceof Item && isOld(struct) ? lineOf(struct) : undefined
    if (line) torn.add(line)
    if (struct instanceof Item && 'type' in struct.content && struct.content.type instanceof XmlElement)
      torn.add(struct.content.type)
  })
  if (torn.size === 0) return []
  const { letters, lines } = writtenIn(transaction, doc)
  const copied: Copied[] = []
  for (const line of torn) {
    const found = line._item && stood(line._item) ? findNode(before, line, stood) : undefined
    if (!found?.node.isTextblock || !line._item) continue
    const content = [...contentOf(line, stood)]
    // Something else changed the text that is shown, and was not shared yet.
    if (content.reduce((size, item) => size + sizeOf(item), 0) !== found.node.content.size) continue
    let at = found.at + 1
    const start = maps.reduce((place, map) => map.map(place, -1), at)
    const next = isGone(line._item) ? lines.get(start - 1) : undefined
    if (next?._item) copied.push({ from: line._item.id, to: next._item.id, length: 1, isParted: false })
    for (const item of content) {
      for (const piece of isGone(item) ? follow(maps, at, sizeOf(item)) : [])
        for (const written of letters) {
          const from = Math.max(piece.at, written.at)
          const length = Math.min(piece.at + piece.length, written.at + written.length) - from
          if (length <= 0) continue
          copied.push({
            from: createID(item.id.client, item.id.clock + piece.offset + from - piece.at),
            to: createID(written.id.client, written.id.clock + from - written.at),
            length,
            isParted: written.line !== next,
          })
        }
      at += sizeOf(item)
    }
  }
  return copied
}

/** What undo and redo brought back, which is written anew as well. */
function copiedByUndo(transaction: Transaction, { currStackItem }: UndoManager): Copied[] {
  const { clientID } = transaction.doc
  const begin = transaction.beforeState.get(clientID) ?? 0
  const copied: Copied[] = []
  if (currStackItem)
    iterateDeletedStructs(transaction, currStackItem.deletions, (struct) => {
      if (!(struct instanceof Item) || !struct.countable || !struct.redone) return
      const { id: from, redone: to, length } = struct
      if (to.client === clientID && to.clock >= begin) copied.push({ from, to, length, isParted: false })
    })
  return copied
}

/** What this page wrote anew in another place with its last change. */
export function findCopies(transaction: Transaction, state: Parameters<typeof key.getState>[0]): Copied[] {
  if (transaction.origin instanceof UndoManager) return copiedByUndo(transaction, transaction.origin)
  const change = key.getState(state)
  return change ? copiedByEditor(transaction, state.doc, change) : []
}
