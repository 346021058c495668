import {
  type AbstractType,
  ContentType,
  createDeleteSet,
  createID,
  type Doc,
  getItem,
  type ID,
  isDeleted,
  Item,
  iterateDeletedStructs,
  mergeDeleteSets,
  type UndoManager,
} from 'yjs'

type Step = UndoManager['undoStack'][number]
type Ids = Step['insertions']
/** A field of a shared record, with the values that a step wrote and those that it took the place of. */
type Field = { record: AbstractType<unknown>; name: string; written: Item[]; replaced: Item[] }

const keyOf = ({ client, clock }: ID) => `${client} ${clock}`

function idsOf(items: Item[]): Ids {
  const each = items.map(({ id, length }) => {
    const ids = createDeleteSet()
    ids.clients.set(id.client, [{ clock: id.clock, len: length }])
    return ids
  })
  return mergeDeleteSets(each)
}

/** What was taken back and done again is a copy with an id of its own. */
function newestId(ydoc: Doc, id: ID): ID {
  const item = getItem(ydoc.store, id)
  const { redone } = item instanceof Item ? item : { redone: null }
  return redone ? newestId(ydoc, createID(redone.client, redone.clock + id.clock - item.id.clock)) : id
}

/** Where something stands now; nothing where a colleague has deleted it for good. */
function recordOf(ydoc: Doc, { parent }: Item): AbstractType<unknown> | undefined {
  if (!parent || !('_map' in parent)) return undefined
  if (!parent._item?.redone) return parent
  const copy = getItem(ydoc.store, newestId(ydoc, parent._item.id))
  return copy instanceof Item && copy.content instanceof ContentType ? copy.content.type : undefined
}

function fieldsOf(ydoc: Doc, written: Item[], replaced: Item[]): Field[] {
  const records = new Map<AbstractType<unknown>, Map<string, Field>>()
  const note = (item: Item, list: 'written' | 'replaced') => {
    const [record, name] = [recordOf(ydoc, item), item.parentSub]
    if (!record || name === null) return
    const fields = records.get(record) ?? new Map<string, Field>()
    const field = fields.get(name) ?? { record, name, written: [], replaced: [] }
    records.set(record, fields.set(name, field))
    field[list].push(item)
  }
  for (const item of written) note(item, 'written')
  for (const item of replaced) note(item, 'replaced')
  return [...records.values()].flatMap((fields) => [...fields.values()])
}

const valueOf = ({ content }: Item) => JSON.stringify(content.getContent().at(-1))

/** Of the values that a field held one after the other. */
function lastOf(values: Item[]): Item | undefined {
  const isFollowed = (value: Item) => {
    for (let next = value.right; next; next = next.right) if (values.includes(next)) return true
    return false
  }
  return values.length > 1 ? values.findLast((value) => !isFollowed(value)) : values[0]
}

/** What colleagues wrote without knowing yet what was done here, so that it never showed. */
function followUnseen(ydoc: Doc) {
  /** Behind one's own value of the same field, by that value. */
  const hidden = new Map<string, ID>()
  /** Into what was deleted here. */
  let late = createDeleteSet()

  ydoc.on('afterTransaction', (transaction) => {
    if (transaction.local) return
    const isNew = ({ id }: Item) => id.clock >= (transaction.beforeState.get(id.client) ?? 0)
    const found: Item[] = []
    iterateDeletedStructs(transaction, transaction.deleteSet, (item) => {
      if (!(item instanceof Item) || !item.parent || !('_map' in item.parent)) return
      const { parent, parentSub, id, content } = item
      if (isNew(item) && parent._item?.deleted && !isNew(parent._item)) found.push(item)
      else if (parentSub !== null && !(content instanceof ContentType)) {
        const top = parent._map.get(parentSub)
        if (isNew(item) && top && !top.deleted && !isNew(top)) hidden.set(keyOf(top.lastId), id)
        // One's own value is still compared when it is taken back.
        else if (id.client !== ydoc.clientID) return
      } else return
      // Else it would be forgotten now.
      item.keep = true
    })
    if (found.length > 0) late = mergeDeleteSets([late, idsOf(found)])
  })
  return { hidden, late: () => late }
}

/**
 * Lets undo treat what several people changed as each of them expects. What a colleague has set since stays. Else one's own value
 * gives way to what a colleague wrote at the same moment, or to what it took the place of. Gives back what has to be called with a
 * step before it is taken back or done again.
 */
export function followFields({ doc: ydoc }: UndoManager): (step: Step) => void {
  const { hidden, late } = followUnseen(ydoc)

  const hiddenBy = (keys: Set<string>): Item | undefined => {
    const found = [...keys].flatMap((key) => hidden.get(key) ?? []).map((id) => getItem(ydoc.store, id))
    return found.findLast((item): item is Item => item instanceof Item && !item.redone)
  }

  /** What comes back into a field, and what has to leave it beside one's own value. */
  function settle({ record, name, written, replaced }: Field, step: Step): { back?: Item; leaving?: Item } {
    const top = record._map.get(name)
    const before = lastOf(replaced)
    if (!top || record._item?.deleted || (top.deleted && isDeleted(step.deletions, top.lastId))) return { back: before }
    // Empty as one left it, even if a colleague has filled it for a while.
    if (top.deleted) return written.length === 0 ? { back: before } : {}
    const own = new Set(written.flatMap(({ lastId }) => [keyOf(lastId), keyOf(newestId(ydoc, lastId))]))
    const isOwn = (item: Item | null) => item !== null && own.has(keyOf(item.lastId))
    // A colleague who takes their value back leaves a copy of one's own.
    const isCopy = !isOwn(top) && !isOwn(top.left) && written.some((item) => valueOf(item) === valueOf(top))
    if (!isOwn(top) && !isCopy) return {}
    return { back: hiddenBy(own) ?? before, leaving: isCopy ? top : undefined }
  }

  return (step) =>
    ydoc.transact((transaction) => {
      const written: Item[] = []
      const replaced: Item[] = []
      const rest: Item[] = []
      iterateDeletedStructs(transaction, step.insertions, (item) => {
        if (item instanceof Item && item.parentSub !== null) written.push(item)
      })
      const addBack = (item: Item) => {
        if (isDeleted(step.insertions, item.id)) return
        if (item.parentSub !== null) replaced.push(item)
        else if (recordOf(ydoc, item)) rest.push(item)
      }
      iterateDeletedStructs(transaction, step.deletions, (item) => {
        if (item instanceof Item) addBack(item)
      })
      iterateDeletedStructs(transaction, late(), (item) => {
        if (item instanceof Item && !item.redone && recordOf(ydoc, item)?._item?.deleted) addBack(item)
      })
      const settled = fieldsOf(ydoc, written, replaced).map((field) => settle(field, step))
      step.deletions = idsOf([...rest, ...settled.flatMap(({ back }) => back ?? [])])
      step.insertions = mergeDeleteSets([step.insertions, idsOf(settled.flatMap(({ leaving }) => leaving ?? []))])
    })
}
