import { createObservable } from '~/shared/editor/observable'
import { createPersistence } from '~/shared/editor/saving/persistence'
import { changeBetween } from '~/modules/knowledge/wiki/text/formattedText'
import { mergeContent } from '~/modules/knowledge/wiki/text/mergeContent'
import { applyBlockOperation, type BlockOperation, fitOperation, invertBlockOperation } from './blockOperations'
import type { Block, Content, StoredBlock } from './blocks'
import { type BlockTree, dropBlock, idsBelow, idsInOrder, placeOf, plantTree, putBlock } from './blockTree'
import { createPageHistory, type HistoryEntry, type StepName } from './pageHistory'

/** A block as it is sent: whole, with its place, and with the version that it is based on. */
export type BlockChange =
  | { id: string; gone: true; version: number }
  | (Block & { after: string | null; is_moved: boolean; version: number })

export type Saved = Pick<StoredBlock, 'id' | 'version' | 'sort_order' | 'parent_block_id' | 'created_at'>
/** What was stored, and the blocks of which somebody had stored a newer text. */
export type SavedBlocks = { saved: Saved[]; newer: StoredBlock[] }

/** Where the caret goes once a change is on screen. */
export type CaretWish = { id: string; from: number; to?: number }

/** What a closed page had not saved, with the blocks that it was based on. */
export type UnsavedPage = {
  writer: string
  title?: string
  changes: { block: Block | null; after: string | null; isMoved: boolean; base?: StoredBlock; id: string }[]
}

const isEqual = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)
const byPlace = (a: StoredBlock, b: StoredBlock) =>
  a.sort_order - b.sort_order || (a.created_at ?? '').localeCompare(b.created_at ?? '') || a.id.localeCompare(b.id)

const blockOf = ({
  id,
  parent_block_id,
  block_type,
  content,
  properties,
  indent_level,
  is_collapsed,
}: StoredBlock): Block => ({
  id,
  parent_block_id,
  block_type,
  content,
  properties,
  indent_level,
  is_collapsed,
})
/** What is saved of a block besides its content. */
const looksOf = ({ block_type, properties = null, is_collapsed = false }: Block) => ({
  block_type,
  properties,
  is_collapsed,
})
type Looks = ReturnType<typeof looksOf>

/** What was changed here stays, and all else follows a colleague. */
function joinLooks(own: Block, before: Block, theirs: Block): Looks {
  const [mine, base, other] = [looksOf(own), looksOf(before), looksOf(theirs)]
  const isOwn = (name: keyof Looks) => !isEqual(mine[name], base[name])
  return {
    block_type: isOwn('block_type') ? mine.block_type : other.block_type,
    properties: isOwn('properties') ? mine.properties : other.properties,
    is_collapsed: isOwn('is_collapsed') ? mine.is_collapsed : other.is_collapsed,
  }
}
/** What of a block says which rows there are, and how they look beside each other. */
const shapeOf = ({ block_type, parent_block_id, is_collapsed = false }: Block) => [
  block_type,
  parent_block_id,
  is_collapsed,
]

const unknownPlace = Number.NaN

/** The order that is stored, with what is not stored yet behind the block that it followed. */
export function joinOrders(local: readonly string[], stored: readonly string[]): string[] {
  const known = new Set(stored)
  const joined = [...stored]
  for (const [index, id] of local.entries()) {
    if (!known.has(id)) joined.splice(index === 0 ? 0 : joined.indexOf(local[index - 1] ?? '') + 1, 0, id)
  }
  return joined
}

/**
 * A page while it is open: its blocks as they are on screen, what of them is stored, and what is not. All changes show at
 * once. Nothing that was typed is given up before it is stored, and no newer text of a colleague is written over.
 */
export function createOpenPage(rows: StoredBlock[], title = '') {
  const tree: BlockTree = plantTree(rows.map(blockOf))
  const stored = new Map(rows.map((row) => [row.id, row]))
  /** Blocks that differ from what is stored, and those of them that have another place. */
  const touched = new Set<string>()
  const moved = new Set<string>()
  /** Of blocks that colleagues have deleted: one that is made anew has to be newer than what they saw. */
  const lastVersions = new Map<string, number>()
  let writer: string = crypto.randomUUID()
  let storedTitle = title
  let titleStoredAt = 0
  const titleNow = createObservable(title)
  const persistence = createPersistence()
  const history = createPageHistory()
  /** Counts up with each change of what stands where. */
  const order = createObservable(0)
  /** Counts up with each change at all. */
  const revision = createObservable(0)
  const caretWish = createObservable<CaretWish | undefined>(undefined)
  const listeners = new Map<string, Set<() => void>>()

  function tell(ids: Iterable<string>, isReordered: boolean): void {
    for (const id of ids) listeners.get(id)?.forEach((listener) => listener())
    if (isReordered) order.set(order.get() + 1)
    revision.set(revision.get() + 1)
  }

  function run(wanted: BlockOperation): Set<string> {
    if (wanted.type === 'batch') return new Set(wanted.operations.flatMap((one) => [...run(one)]))
    const operation = fitOperation(tree, wanted)
    const ids = applyBlockOperation(tree, operation)
    const placed = operation.type === 'update_block' ? [] : /^(split|merge)/.test(operation.type) ? ids.slice(1) : ids
    for (const id of ids) touched.add(id)
    for (const id of placed) moved.add(id)
    return new Set(ids)
  }

  const changesOrder = (operation: BlockOperation): boolean =>
    operation.type === 'batch'
      ? operation.operations.some(changesOrder)
      : operation.type !== 'beside_blocks' &&
        (operation.type !== 'update_block' || operation.newType !== operation.previousType)

  function perform(operation: BlockOperation, description: StepName, caret?: CaretWish): void {
    const ids = run(operation)
    history.record(operation, description)
    persistence.markDirty()
    if (caret) caretWish.set(caret)
    tell(ids, changesOrder(operation))
  }

  /** After a jump the caret stands where the last of the changes was. */
  function jump(operations: BlockOperation[]): boolean {
    if (operations.length === 0) return false
    const before = new Map(tree.blocks)
    const ids = operations.flatMap((operation) => [...run(operation)])
    persistence.markDirty()
    const last = ids.findLast((id) => tree.blocks.has(id) && tree.blocks.get(id) !== before.get(id))
    if (last) {
      const { from, inserted } = changeBetween(
        before.get(last)?.content.text ?? '',
        tree.blocks.get(last)?.content.text ?? '',
      )
      caretWish.set({ id: last, from: from + inserted.length })
    }
    tell(ids, true)
    return true
  }
  const operationsOf = (entries: HistoryEntry[]) => entries.map(({ operation }) => operation)
  const jumpToUndoIndex = (index: number) =>
    jump(operationsOf(history.takeBack(index)).toReversed().map(invertBlockOperation))
  const jumpToRedoIndex = (index: number) => jump(operationsOf(history.bringBack(index)))

  function saveBlockContent(id: string, changed: Content, description: StepName = 'Writing', caret?: CaretWish): void {
    const { _skipHistory, _updateCollapsed, ...newContent } = changed
    const block = tree.blocks.get(id)
    if (!block) return
    const previousContent = block.content
    if (_skipHistory !== true && !isEqual(previousContent, newContent)) {
      perform({ type: 'update_block', blockId: id, previousContent, newContent }, description, caret)
      if (typeof _updateCollapsed !== 'boolean') return
    }
    const isFolded = typeof _updateCollapsed === 'boolean' && { is_collapsed: _updateCollapsed }
    tree.blocks.set(id, { ...(tree.blocks.get(id) ?? block), content: newContent, ...isFolded })
    touched.add(id)
    persistence.markDirty()
    tell([id], Boolean(isFolded))
  }

  /** Of all that is not stored, each block once: those that others follow before these, and what is gone last. */
  function collect(): { changes: BlockChange[]; blocks: Map<string, Block | undefined>; places: string[] } {
    const live = [...touched].filter((id) => tree.blocks.has(id))
    const isTouched = new Set(live)
    const inOrder = live.length > 1 ? idsInOrder(tree).filter((id) => isTouched.has(id)) : live
    const changes: BlockChange[] = inOrder.flatMap((id) => {
      const block = tree.blocks.get(id)
      const version = stored.get(id)?.version ?? lastVersions.get(id) ?? 0
      return block ? [{ ...block, after: placeOf(tree, id).afterId, is_moved: moved.has(id), version }] : []
    })
    for (const id of touched) {
      const known = stored.get(id)
      if (!tree.blocks.has(id) && known) changes.push({ id, gone: true, version: known.version })
    }
    const blocks = new Map([...touched].map((id) => [id, tree.blocks.get(id)]))
    return { changes, blocks, places: [...moved].filter((id) => touched.has(id)) }
  }

  /** Where one's own text goes on, by the block in which it was written. */
  const besides = new Map<string, string>()

  /** Puts a colleague's newer text and one's own together. Where that can't be, both are shown, one below the other. */
  function join(row: StoredBlock, before: StoredBlock | undefined): void {
    const own = tree.blocks.get(row.id)
    const base = before?.content ?? { text: '' }
    const isOwnChange = own && touched.has(row.id) && !isEqual(own.content, base)
    if (!own) {
      place(row, blockOf(row))
      touched.delete(row.id)
      return
    }
    const merged = isOwnChange ? mergeContent(base, own.content, row.content) : row.content
    const looks = merged ? joinLooks(own, before ?? own, row) : looksOf(row)
    const joined = { ...own, ...looks, content: merged ?? row.content }
    tree.blocks.set(row.id, joined)
    if (!merged) {
      const id = crypto.randomUUID()
      const copy = { ...own, id, properties: { ...own.properties, beside: row.id } }
      putBlock(tree, copy, { ...placeOf(tree, row.id), afterId: row.id })
      touched.add(id)
      moved.add(id)
      besides.set(row.id, id)
      persistence.markDirty()
    }
    if (!isEqual([joined.content, looksOf(joined)], [row.content, looksOf(row)])) {
      touched.add(row.id)
      persistence.markDirty()
    } else if (!moved.has(row.id)) touched.delete(row.id)
  }
  /** Blocks that do not lie yet below the one where they are stored: it has not arrived, or they are being moved here. */
  const early = new Set<string>()

  /** Puts a block where its row says. */
  function place(row: StoredBlock, block: Block): void {
    const { id, parent_block_id } = row
    if (parent_block_id !== null && !tree.blocks.has(parent_block_id)) early.add(id)
    const siblings = [...stored.values()].filter((one) => one.parent_block_id === parent_block_id && one.id !== id)
    const before = siblings
      .filter((one) => Number.isFinite(one.sort_order) && byPlace(one, row) < 0 && tree.blocks.has(one.id))
      .toSorted(byPlace)
    putBlock(tree, block, { parentId: parent_block_id, afterId: before.at(-1)?.id ?? null, index: before.length })
  }

  /** The order of blocks as it is stored, for all whose place nobody changes here. */
  function settle(parents: Iterable<string | null>): boolean {
    let isChanged = false
    for (const parentId of new Set(parents)) {
      const local = idsBelow(tree, parentId)
      const rows = local.flatMap((id) => {
        const row = moved.has(id) ? undefined : stored.get(id)
        return row && Number.isFinite(row.sort_order) ? [row] : []
      })
      // As a rule all of them stand where they should.
      if (rows.every((row, index) => index === 0 || byPlace(rows[index - 1] ?? row, row) <= 0)) continue
      const sorted = rows.toSorted(byPlace).map(({ id }) => id)
      tree.below.set(parentId, joinOrders(local, sorted))
      isChanged = true
    }
    return isChanged
  }

  /** Rows that colleagues have changed. What is written here and not stored yet stays. */
  function receive(changed: StoredBlock[], gone: Pick<StoredBlock, 'id' | 'created_at'>[] = []): void {
    const ids = new Set<string>()
    const count = tree.blocks.size
    let isReordered = false
    for (const { id, created_at } of gone) {
      const known = stored.get(id)
      // It was made anew since, when its deletion was undone.
      if (known && created_at && known.created_at && Date.parse(known.created_at) !== Date.parse(created_at)) continue
      if (known) lastVersions.set(id, known.version)
      stored.delete(id)
      if (!tree.blocks.has(id)) touched.delete(id)
      else if (touched.has(id)) moved.add(id)
      else {
        dropBlock(tree, id)
        ids.add(id)
      }
    }
    const news = changed.filter((row) => row.version >= (stored.get(row.id)?.version ?? 0))
    const knownBefore = new Map(news.map(({ id }) => [id, stored.get(id)]))
    for (const row of news) stored.set(row.id, row)
    for (const row of news) {
      const known = knownBefore.get(row.id)
      const own = tree.blocks.get(row.id)
      const isNews = row.writer !== writer && row.version > (known?.version ?? 0)
      if (!own && !known) place(row, blockOf(row))
      else if (isNews) join(row, known)
      const now = tree.blocks.get(row.id)
      if (now && now.parent_block_id !== row.parent_block_id) early.add(row.id)
      // These make no new version.
      if (now && !touched.has(row.id) && !isEqual(looksOf(now), { ...looksOf(row), block_type: now.block_type })) {
        tree.blocks.set(row.id, { ...now, is_collapsed: row.is_collapsed, properties: row.properties })
      }
      const next = tree.blocks.get(row.id)
      if (isEqual(own, next)) continue
      ids.add(row.id)
      isReordered ||= !isEqual(own && shapeOf(own), next && shapeOf(next))
    }
    for (const id of early) {
      const [row, block] = [stored.get(id), tree.blocks.get(id)]
      if (!row || !block || row.parent_block_id === block.parent_block_id) early.delete(id)
      else if (!moved.has(id) && (row.parent_block_id === null || tree.blocks.has(row.parent_block_id))) {
        place(row, block)
        isReordered = true
      }
    }
    const isSettled = settle(news.map(({ parent_block_id }) => parent_block_id))
    isReordered ||= isSettled || tree.blocks.size !== count
    if (ids.size > 0 || isReordered) tell(ids, isReordered)
  }

  /** Sends what is not stored. Whatever is written meanwhile waits for the next time. */
  async function save(write: (changes: BlockChange[], writer: string) => Promise<SavedBlocks>): Promise<void> {
    const { changes, blocks, places } = collect()
    moved.clear()
    // Where they stand from now on is told with the changed rows, also to whoever moved them.
    for (const id of places) {
      const known = stored.get(id)
      if (known) stored.set(id, { ...known, sort_order: unknownPlace })
    }
    const nothing: SavedBlocks = { saved: [], newer: [] }
    const { saved, newer } = await (changes.length > 0 ? write(changes, writer) : Promise.resolve(nothing)).catch(
      (error: unknown) => {
        for (const id of places) {
          moved.add(id)
          touched.add(id)
        }
        throw error
      },
    )
    const refused = new Set(newer.map(({ id }) => id))
    for (const answer of saved) {
      const sent = blocks.get(answer.id)
      if (!sent) continue
      const known = stored.get(answer.id)
      if (!refused.has(answer.id) && (known?.version ?? 0) <= answer.version) {
        stored.set(answer.id, { ...sent, ...answer, sort_order: known?.sort_order ?? unknownPlace, writer })
      }
    }
    for (const [id, sent] of blocks) {
      if (refused.has(id)) continue
      if (!sent) {
        lastVersions.set(id, stored.get(id)?.version ?? 0)
        stored.delete(id)
      }
      if (tree.blocks.get(id) === sent && !moved.has(id)) touched.delete(id)
    }
    for (const row of newer) {
      const known = stored.get(row.id)
      // It may have been heard of already, and moved since.
      if (known && known.version >= row.version) continue
      stored.set(row.id, { ...row, sort_order: known?.sort_order ?? row.sort_order })
      join(row, known)
    }
    if (newer.length > 0) tell(refused, true)
  }

  /** What was written before the page was closed by force, put into what is stored by now. */
  function restore(unsaved: UnsavedPage): void {
    writer = unsaved.writer
    if (unsaved.title !== undefined) titleNow.set(unsaved.title)
    for (const { id, block, after, isMoved, base } of unsaved.changes) {
      const row = stored.get(id)
      if (!block) {
        if (row && row.version === base?.version) dropBlock(tree, id)
        else continue
      } else if (!tree.blocks.has(id)) {
        putBlock(tree, block, { parentId: block.parent_block_id, afterId: after, index: 0 })
        moved.add(id)
      } else {
        if (isMoved) {
          putBlock(tree, block, { parentId: block.parent_block_id, afterId: after, index: 0 })
          moved.add(id)
        }
        tree.blocks.set(id, { ...block, parent_block_id: tree.blocks.get(id)?.parent_block_id ?? null })
        touched.add(id)
        const isNewer = row && row.version !== base?.version
        if (
          row &&
          isNewer &&
          !mergeContent(base?.content ?? { text: '' }, block.content, row.content) &&
          row.writer === writer
        )
          continue
        if (row && isNewer) join(row, base)
      }
      touched.add(id)
    }
    persistence.markDirty()
    tell([], true)
  }

  return {
    tree,
    order,
    revision,
    caretWish,
    persistence,
    history: history.state,
    title: titleNow,
    perform,
    saveBlockContent,
    jumpToUndoIndex,
    jumpToRedoIndex,
    undo: () => jumpToUndoIndex(Math.max(0, history.state.get().done.length - 1)),
    redo: () => jumpToRedoIndex(Math.max(0, history.state.get().undone.length - 1)),
    receive,
    save,
    restore,
    block: (id: string) => tree.blocks.get(id),
    subscribe(id: string, listener: () => void) {
      const all = listeners.get(id) ?? new Set()
      listeners.set(id, all.add(listener))
      return () => {
        all.delete(listener)
        if (all.size === 0 && listeners.get(id) === all) listeners.delete(id)
      }
    },
    setProperties(id: string, properties: Block['properties']) {
      const block = tree.blocks.get(id)
      if (!block) return
      tree.blocks.set(id, { ...block, properties })
      touched.add(id)
      persistence.markDirty()
      tell([id], false)
    },
    setTitle(next: string) {
      titleNow.set(next)
      persistence.markDirty()
    },
    /** The title, if it is not stored yet. */
    unsavedTitle: () => (titleNow.get() === storedTitle ? undefined : titleNow.get()),
    /** A title that was stored, here or by somebody else, and when. An older one that arrives late changes nothing. */
    takeTitle(next: string, at: string) {
      const time = Date.parse(at)
      if (time < titleStoredAt) return
      titleStoredAt = time
      if (titleNow.get() === storedTitle) titleNow.set(next)
      storedTitle = next
    },
    /** Where the caret goes on that stood in this block, if one's own text now stands below it. */
    takeBeside(id: string) {
      const beside = besides.get(id)
      besides.delete(id)
      return beside
    },
    storedIds: () => [...stored.keys()],
    isTouched: () => touched.size > 0 || titleNow.get() !== storedTitle,
    unsaved(): UnsavedPage {
      const changes = [...touched].map((id) => ({
        id,
        block: tree.blocks.get(id) ?? null,
        after: tree.blocks.has(id) ? placeOf(tree, id).afterId : null,
        isMoved: moved.has(id),
        base: stored.get(id),
      }))
      return { writer, changes, ...(titleNow.get() !== storedTitle && { title: titleNow.get() }) }
    },
  }
}

export type OpenPage = ReturnType<typeof createOpenPage>
