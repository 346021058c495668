import { joinTexts, sliceText } from '~/modules/knowledge/wiki/text/formattedText'
import { applyBlockOperation, type BlockOperation, deletion, move } from './blockOperations'
import { type Block, type BlockType, type Content, hasText, textOf, typeOf } from './blocks'
import { type BlockTree, idsBelow, idsInOrder, isWithin, placeOf, rowsInView } from './blockTree'
import type { CaretWish, OpenPage } from './openPage'
import type { StepName } from './pageHistory'

/** A block that is to be made, with those below it. */
export type NewBlock = { block_type: string; content: Content; below?: NewBlock[] }

const lists: readonly BlockType[] = ['bullet_list', 'numbered_list', 'checklist']
export const isList = (block: Pick<Block, 'block_type'>) => lists.includes(typeOf(block))

export const typeSteps: Record<BlockType, StepName> = {
  paragraph: 'Normal',
  heading1: 'Heading 1',
  heading2: 'Heading 2',
  heading3: 'Heading 3',
  bullet_list: 'Bulleted list',
  numbered_list: 'Numbered list',
  checklist: 'Checklist',
  quote: 'Quote',
  callout: 'Call-out',
  code: 'Code block',
  divider: 'New block',
  picture: 'New block',
  table: 'Table',
  database: 'Database',
}

/** Several operations as one step, each made for what the ones before it leave. */
function plan(
  tree: BlockTree,
  make: (draft: BlockTree, act: (operation: BlockOperation) => void) => void,
): BlockOperation {
  const draft: BlockTree = { blocks: new Map(tree.blocks), below: new Map(tree.below) }
  const operations: BlockOperation[] = []
  make(draft, (operation) => {
    applyBlockOperation(draft, operation)
    operations.push(operation)
  })
  const [first] = operations
  return first && operations.length === 1 ? first : { type: 'batch', operations }
}

const creation = (
  blockId: string,
  parentId: string | null,
  afterId: string | null,
  made: NewBlock,
): BlockOperation => ({
  type: 'create_block',
  blockId,
  afterId,
  block: { id: blockId, parent_block_id: parentId, block_type: made.block_type, content: made.content },
})

const update = ({ id, content, block_type }: Block, newContent: Content, newType = block_type): BlockOperation => ({
  type: 'update_block',
  blockId: id,
  previousContent: content,
  newContent,
  ...(newType !== block_type && { previousType: block_type, newType }),
})

/** Makes blocks one after the other, and answers the last of them. */
function createAll(
  act: (operation: BlockOperation) => void,
  made: NewBlock[],
  parentId: string | null,
  afterId: string | null,
) {
  let last = afterId
  for (const one of made) {
    const id: string = crypto.randomUUID()
    act(creation(id, parentId, last, one))
    createAll(act, one.below ?? [], id, null)
    last = id
  }
  return last
}

const emptyOf = (type: string): NewBlock => ({
  block_type: type,
  content: type === 'checklist' ? { text: '', checked: false } : { text: '' },
})

export function turnInto(page: OpenPage, ids: string[], type: BlockType): void {
  const operation = plan(page.tree, (draft, act) => {
    for (const id of ids) {
      const block = draft.blocks.get(id)
      if (!block || !hasText(block) || typeOf(block) === type) continue
      const { text = '', marks } = block.content
      const content: Content = {
        text,
        ...(marks && type !== 'code' && { marks }),
        ...(type === 'checklist' && { checked: false }),
      }
      act(update(block, content, type))
    }
  })
  if (operation.type !== 'batch' || operation.operations.length > 0) page.perform(operation, typeSteps[type])
}

export function fold(page: OpenPage, id: string, isFolded: boolean): void {
  const block = page.block(id)
  if (block) page.saveBlockContent(id, { ...block.content, _skipHistory: true, _updateCollapsed: isFolded })
}

/** Enter: the text after the caret goes on in a block of its own. */
export function splitBlock(page: OpenPage, id: string, from: number, to = from): void {
  const block = page.block(id)
  if (!block) return
  const text = textOf(block)
  const type = typeOf(block)
  if (text.text === '' && type !== 'paragraph' && !type.startsWith('heading')) {
    if (block.parent_block_id !== null && isList(block)) outdent(page, [id])
    else turnInto(page, [id], 'paragraph')
    return
  }
  const nextType = isList(block) ? type : 'paragraph'
  const { parentId, afterId } = placeOf(page.tree, id)
  const newId: string = crypto.randomUUID()
  if (to === 0 && text.text !== '') {
    page.perform(creation(newId, parentId, afterId, emptyOf(nextType)), 'New block', { id, from: 0 })
    return
  }
  if (block.is_collapsed) fold(page, id, false)
  const [first, second] = [sliceText(text, 0, from), sliceText(text, to)]
  const { marks: _, ...others } = block.content
  const firstContent = { ...others, ...first }
  const secondContent = { ...emptyOf(nextType).content, ...second }
  const caret = { id: newId, from: 0 }
  // What lies below this block stays below it: the new one comes before.
  if (idsBelow(page.tree, id).length > 0) {
    const made = { block_type: nextType, content: secondContent }
    page.perform(
      { type: 'batch', operations: [update(block, firstContent), creation(newId, id, null, made)] },
      'New block',
      caret,
    )
    return
  }
  const operation: BlockOperation = {
    type: 'split_block',
    originalBlockId: id,
    newBlockId: newId,
    originalContent: block.content,
    firstContent,
    secondContent,
    sourceBlock: { block_type: nextType, is_collapsed: false, properties: null },
  }
  page.perform(operation, second.text ? 'Split' : 'New block', caret)
}

const shownRows = (page: OpenPage) => rowsInView(page.tree, ({ is_collapsed }) => is_collapsed === true)

/** The block in view before or after this one. */
export function neighbour(page: OpenPage, id: string, step: 1 | -1): string | undefined {
  const rows = shownRows(page)
  const at = rows.findIndex((row) => row.id === id)
  return at === -1 ? undefined : rows[at + step]?.id
}

/** Puts the text of a block behind that of another one. */
function joinInto(page: OpenPage, targetId: string, id: string): void {
  const [target, source] = [page.block(targetId), page.block(id)]
  if (!target || !source) return
  const mergedContent = { ...target.content, ...joinTexts(textOf(target), textOf(source)) }
  const place = placeOf(page.tree, id)
  const areNeighbours = place.afterId === targetId && idsBelow(page.tree, targetId).length === 0
  const operation = plan(page.tree, (draft, act) => {
    let last = id
    for (const child of idsBelow(page.tree, id)) {
      act(move(draft, child, { parentId: place.parentId, afterId: last }))
      last = child
    }
    if (areNeighbours) {
      act({
        type: 'merge_blocks',
        targetBlockId: targetId,
        sourceBlockId: id,
        sourceBlock: source,
        mergedContent,
        originalTargetContent: target.content,
      })
    } else {
      act(update(target, mergedContent))
      act(deletion(draft, id))
    }
  })
  page.perform(operation, 'Joined', { id: targetId, from: target.content.text?.length ?? 0 })
}

/** Backspace at the start of a block. Says whether there was anything to do. */
export function joinBack(page: OpenPage, id: string): boolean {
  const block = page.block(id)
  if (!block) return false
  if (typeOf(block) !== 'paragraph') {
    turnInto(page, [id], 'paragraph')
    return true
  }
  const { parentId } = placeOf(page.tree, id)
  if (parentId !== null && idsBelow(page.tree, parentId).at(-1) === id) {
    outdent(page, [id])
    return true
  }
  const before = neighbour(page, id, -1)
  const target = before === undefined ? undefined : page.block(before)
  if (!before || !target) return false
  if (hasText(target)) joinInto(page, before, id)
  else if (typeOf(target) === 'divider') deleteBlocks(page, [before], { id, from: 0 })
  else if (!block.content.text) deleteBlocks(page, [id], { id: before, from: 0 })
  return true
}

/** Delete at the end of a block. */
export function joinNext(page: OpenPage, id: string): void {
  const next = neighbour(page, id, 1)
  const block = next === undefined ? undefined : page.block(next)
  if (next && block && hasText(block)) joinInto(page, id, next)
  else if (next && block && typeOf(block) === 'divider') deleteBlocks(page, [next])
}

/** Without those that lie below another one of them. */
const topmost = ({ tree }: OpenPage, ids: string[]) =>
  ids.filter((id) => !ids.some((other) => other !== id && isWithin(tree, id, other)))

export function indent(page: OpenPage, ids: string[]): void {
  const operation = plan(page.tree, (draft, act) => {
    for (const id of topmost(page, ids)) {
      const { afterId } = placeOf(draft, id)
      const above = afterId === null ? undefined : draft.blocks.get(afterId)
      if (afterId === null || !above || !hasText(above)) continue
      act(move(draft, id, { parentId: afterId, afterId: idsBelow(draft, afterId).at(-1) ?? null }))
    }
  })
  if (operation.type !== 'batch' || operation.operations.length > 0) page.perform(operation, 'Moved')
}

export function outdent(page: OpenPage, ids: string[]): void {
  const operation = plan(page.tree, (draft, act) => {
    for (const id of topmost(page, ids).toReversed()) {
      const { parentId } = placeOf(draft, id)
      if (parentId !== null) act(move(draft, id, { parentId: placeOf(draft, parentId).parentId, afterId: parentId }))
    }
  })
  if (operation.type !== 'batch' || operation.operations.length > 0) page.perform(operation, 'Moved')
}

/** Puts blocks behind another one, or as the first ones below one. */
export function moveBlocks(
  page: OpenPage,
  ids: string[],
  to: { parentId: string | null; afterId: string | null },
): void {
  const moving = topmost(page, ids)
  if (to.parentId !== null && moving.some((id) => isWithin(page.tree, to.parentId ?? '', id))) return
  const operation = plan(page.tree, (draft, act) => {
    // Behind one that moves itself means behind the one before it.
    let last = to.afterId
    while (last !== null && moving.includes(last)) last = placeOf(draft, last).afterId
    for (const id of moving) {
      const place = placeOf(draft, id)
      if (place.parentId !== to.parentId || place.afterId !== last)
        act(move(draft, id, { parentId: to.parentId, afterId: last }))
      last = id
    }
  })
  if (operation.type !== 'batch' || operation.operations.length > 0) page.perform(operation, 'Moved')
}

/** One place up or down among its neighbours, with all that lies below. */
export function shiftBlocks(page: OpenPage, ids: string[], step: 1 | -1): void {
  const [first, ...others] = topmost(page, ids)
  if (!first) return
  const { parentId, afterId } = placeOf(page.tree, first)
  const siblings = idsBelow(page.tree, parentId)
  const next = siblings[siblings.indexOf(others.at(-1) ?? first) + 1]
  if (step === 1 ? next === undefined : afterId === null) return
  const target = step === 1 ? (next ?? null) : placeOf(page.tree, afterId ?? '').afterId
  moveBlocks(page, [first, ...others], { parentId, afterId: target })
}

/** With all that lies below them. A page always keeps one line to write in. */
export function deleteBlocks(page: OpenPage, ids: string[], caret?: CaretWish): void {
  const gone = new Set(topmost(page, ids).flatMap((id) => [id, ...idsInOrder(page.tree, id)]))
  const all = idsInOrder(page.tree)
  const rest = all.filter((id) => !gone.has(id))
  const newId: string = crypto.randomUUID()
  const operation = plan(page.tree, (draft, act) => {
    for (const id of all.filter((one) => gone.has(one)).toReversed()) act(deletion(draft, id))
    if (rest.length === 0) act(creation(newId, null, null, emptyOf('paragraph')))
  })
  const before = all[all.findIndex((id) => gone.has(id)) - 1] ?? rest[0] ?? newId
  page.perform(operation, 'Deleted', caret ?? { id: before, from: Infinity })
}

const copyOf = (page: OpenPage, id: string): NewBlock[] => {
  const block = page.block(id)
  return block
    ? [
        {
          block_type: block.block_type,
          content: block.content,
          below: idsBelow(page.tree, id).flatMap((one) => copyOf(page, one)),
        },
      ]
    : []
}

/** Blocks as they can be made again elsewhere. */
export const copyBlocks = (page: OpenPage, ids: string[]): NewBlock[] =>
  topmost(page, ids).flatMap((id) => copyOf(page, id))

export function insertCopies(page: OpenPage, ids: string[], copies: NewBlock[]): void {
  const last = topmost(page, ids).at(-1)
  if (last) insertBlocks(page, last, copies, 'New block')
}

/** Goes to the first line, which an empty page gets as soon as somebody writes. */
export function writeFirstLine(page: OpenPage): void {
  const [first] = idsBelow(page.tree, null)
  const block = first === undefined ? undefined : page.block(first)
  if (first && block && hasText(block)) return page.caretWish.set({ id: first, from: 0 })
  const id = crypto.randomUUID()
  const made = { id, parent_block_id: null, block_type: 'paragraph', content: { text: '' } }
  page.perform({ type: 'create_block', blockId: id, afterId: null, block: made }, 'New block', { id, from: 0 })
}

/** Behind a block, or in its place where it is an empty line. The caret goes to the end of the last one. */
export function insertBlocks(page: OpenPage, id: string, made: NewBlock[], step: StepName): void {
  const block = page.block(id)
  const { parentId, afterId } = placeOf(page.tree, id)
  const isEmpty = block && typeOf(block) === 'paragraph' && !block.content.text && idsBelow(page.tree, id).length === 0
  let caret = id
  const operation = plan(page.tree, (draft, act) => {
    if (isEmpty) act(deletion(draft, id))
    caret = createAll(act, made, parentId, isEmpty ? afterId : id) ?? id
    const last = draft.blocks.get(caret)
    // After a table or a line one goes on writing.
    if (last && !hasText(last) && idsBelow(draft, parentId).at(-1) === caret) {
      const newId: string = crypto.randomUUID()
      act(creation(newId, parentId, caret, emptyOf('paragraph')))
      if (!['table', 'database'].includes(typeOf(last))) caret = newId
    }
  })
  page.perform(operation, step, { id: caret, from: Infinity })
}

/** Puts text with blocks after it in the place of what is chosen. */
export function insertText(page: OpenPage, id: string, from: number, to: number, made: NewBlock[]): void {
  const block = page.block(id)
  const [first, ...others] = made
  if (!block || !first) return
  const text = textOf(block)
  const [before, after] = [sliceText(text, 0, from), sliceText(text, to)]
  const isLine = typeOf(first) === 'paragraph' && !first.below?.length
  if (before.text === '' && after.text === '' && !isLine) return insertBlocks(page, id, made, 'Pasted')
  const { marks: _, ...rest } = block.content
  if (isLine && others.length === 0) {
    const put = textOf(first)
    const content = { ...rest, ...joinTexts(before, put, after) }
    return page.saveBlockContent(id, content, 'Pasted', { id, from: from + put.text.length })
  }
  const { parentId } = placeOf(page.tree, id)
  let caret: CaretWish = { id, from: Infinity }
  const operation = plan(page.tree, (draft, act) => {
    act(update(block, { ...rest, ...(isLine ? joinTexts(before, textOf(first)) : before) }))
    const last = createAll(act, isLine ? others : made, parentId, id) ?? id
    const end = draft.blocks.get(last)
    caret = { id: last, from: end?.content.text?.length ?? 0 }
    if (!end || after.text === '') return
    if (hasText(end)) act(update(end, { ...end.content, ...joinTexts(textOf(end), after) }))
    else createAll(act, [{ block_type: 'paragraph', content: after }], parentId, last)
  })
  return page.perform(operation, 'Pasted', caret)
}

const signs: [RegExp, BlockType, Partial<Content>?][] = [
  [/^# $/, 'heading1'],
  [/^## $/, 'heading2'],
  [/^### $/, 'heading3'],
  [/^[-*] $/, 'bullet_list'],
  [/^1[.)] $/, 'numbered_list'],
  [/^\[ ?\] $/, 'checklist', { checked: false }],
  [/^\[x\] $/i, 'checklist', { checked: true }],
  [/^> $/, 'quote'],
  [/^```$/, 'code'],
]

/** What is typed at the start of a line says what the line becomes: "# " a heading. Says whether it was such a sign. */
export function readSign(page: OpenPage, id: string, caret: number): boolean {
  const block = page.block(id)
  if (!block || typeOf(block) === 'code') return false
  const text = textOf(block)
  const typed = text.text.slice(0, caret)
  if (typed === '---' && text.text === '---') {
    const emptied = update(block, { text: '' })
    page.perform(emptied, 'Writing')
    insertBlocks(page, id, [{ block_type: 'divider', content: {} }], 'New block')
    return true
  }
  const [, type, more] = signs.find(([sign]) => sign.test(typed)) ?? []
  if (!type || type === typeOf(block)) return false
  const rest = sliceText(text, caret)
  page.perform(update(block, { ...rest, ...more }, type), typeSteps[type], { id, from: 0 })
  return true
}
