import { expect, it } from 'vitest'
import {
  type Mark,
  readBold,
  replaceText,
  retype,
  sliceText,
  toggleMark,
} from '~/modules/knowledge/wiki/text/formattedText'
import { mergeContent } from '~/modules/knowledge/wiki/text/mergeContent'
import { applyBlockOperation, type BlockOperation, deletion, invertBlockOperation, move } from './blockOperations'
import { type Block } from './blocks'
import { idsInOrder, plantTree, rowsInView } from './blockTree'

const bold = (from: number, to: number): Mark => ({ from, to, kind: 'bold' })
const link = (from: number, to: number): Mark => ({ from, to, kind: 'link', link: 'https://halden.example' })
const mention = (from: number, to: number): Mark => ({ from, to, kind: 'page', link: 'kiln' })

it.each<[what: string, text: string, marks: Mark[], next: string, caret: number, expected: Mark[]]>([
  ['goes on in bold', 'a kiln', [bold(2, 6)], 'a kilns', 7, [bold(2, 7)]],
  ['not before it', 'a kiln', [bold(2, 6)], 'a Xkiln', 3, [bold(3, 7)]],
  ['not after a link', 'a kiln', [link(2, 6)], 'a kilns', 7, [link(2, 6)]],
  ['but within one', 'a kiln', [link(2, 6)], 'a kiiln', 5, [link(2, 7)]],
  ['twice the same letter, at the caret', 'aaa', [bold(0, 1)], 'aaaa', 2, [bold(0, 2)]],
  ['a name that is written over names nobody', 'see Kiln safety', [mention(4, 15)], 'see Kin safety', 7, []],
  ['what is typed over bold words is bold', 'a kiln', [bold(2, 6)], 'a x', 3, [bold(2, 3)]],
])('keeps formatting while somebody types: %s', (_, text, marks, next, caret, expected) => {
  expect(retype({ text, marks }, next, caret)).toEqual(
    expected.length > 0 ? { text: next, marks: expected } : { text: next },
  )
})

it('formats a part, and takes that away again', () => {
  const once = toggleMark({ text: 'fire it slowly' }, 5, 14, 'bold')
  expect(toggleMark(once, 5, 7, 'bold')).toEqual({ text: 'fire it slowly', marks: [bold(7, 14)] })
  expect(sliceText(once, 8)).toEqual({ text: 'slowly', marks: [bold(0, 6)] })
  expect(replaceText(once, 0, 5, { text: '' })).toEqual({ text: 'it slowly', marks: [bold(0, 9)] })
})

it.each<[base: string, mine: string, theirs: string, merged: string | undefined]>([
  ['Fire the kiln', 'Fire the small kiln', 'Please fire the kiln', 'Please fire the small kiln'],
  ['Fire the kiln', 'Fire the kiln now', 'Fire our kiln', 'Fire our kiln now'],
  ['', 'Hello world', 'Hello wor', 'Hello world'],
  ['', 'Hello', 'World', undefined],
  ['a b', 'a c', 'a d', undefined],
])('joins what two people made of “%s”: “%s” and “%s”', (base, mine, theirs, merged) => {
  expect(mergeContent({ text: base }, { text: mine }, { text: theirs })?.text).toBe(merged)
})

it.each(['Kiln safety', 'Safety', 'Kiln', 'Kiln safety rules'])(
  'keeps a name whole that becomes “%s” while somebody writes',
  (name) => {
    const see = (title: string, end: string) => ({
      text: `See ${title} ${end}`,
      marks: [mention(4, 4 + title.length)],
    })
    const base = see('Kiln safety', 'now')
    expect(mergeContent(base, see('Kiln safety', 'now, or later'), see(name, 'now'))).toEqual(
      see(name, 'now, or later'),
    )
    expect(mergeContent(base, see(name, 'now'), see('Kiln safety', 'now, or later'))).toEqual(
      see(name, 'now, or later'),
    )
  },
)

it('joins changes to different cells of a table', () => {
  const table = (a: string, b: string) => ({ headers: ['x', 'y'], rows: [[a, b]] })
  expect(mergeContent(table('1', '2'), table('10', '2'), table('1', '20'))).toEqual(table('10', '20'))
  expect(mergeContent(table('1', '2'), table('3', '2'), table('4', '2'))).toBeUndefined()
})

const block = (id: string, parent_block_id: string | null = null, more: Partial<Block> = {}): Block => ({
  id,
  parent_block_id,
  block_type: 'paragraph',
  content: { text: id },
  ...more,
})
const tree = () => plantTree([block('a'), block('b'), block('b1', 'b'), block('b2', 'b'), block('c')])

it.each<[string, (from: ReturnType<typeof tree>) => BlockOperation, string]>([
  ['delete', (from) => deletion(from, 'b1'), 'a b b2 c'],
  ['delete above others', (from) => deletion(from, 'b'), 'a b1 b2 c'],
  ['move', (from) => move(from, 'b', { parentId: null, afterId: 'c' }), 'a c b b1 b2'],
  ['move below', (from) => move(from, 'a', { parentId: 'b', afterId: 'b1' }), 'b b1 a b2 c'],
  [
    'split',
    () => ({
      type: 'split_block',
      originalBlockId: 'a',
      newBlockId: 'n',
      originalContent: { text: 'a' },
      firstContent: { text: '' },
      secondContent: { text: 'a' },
    }),
    'a n b b1 b2 c',
  ],
  [
    'merge',
    () => ({
      type: 'merge_blocks',
      targetBlockId: 'b1',
      sourceBlockId: 'b2',
      sourceBlock: block('b2', 'b'),
      mergedContent: { text: 'b1b2' },
      originalTargetContent: { text: 'b1' },
    }),
    'a b b1 c',
  ],
])('does and takes back: %s', (name, operationOf, expected) => {
  const blocks = tree()
  const operation = operationOf(blocks)
  applyBlockOperation(blocks, operation)
  expect(idsInOrder(blocks).join(' ')).toBe(expected)
  if (name === 'delete above others') return
  applyBlockOperation(blocks, invertBlockOperation(operation))
  expect([idsInOrder(blocks), [...blocks.blocks.values()].map(({ content }) => content)]).toEqual([
    idsInOrder(tree()),
    expect.arrayContaining([...tree().blocks.values()].map(({ content }) => content)),
  ])
})

it('takes several operations back in their reverse order', () => {
  const blocks = tree()
  const first = deletion(blocks, 'a')
  applyBlockOperation(blocks, first)
  const operation: BlockOperation = {
    type: 'batch',
    operations: [first, move(blocks, 'c', { parentId: null, afterId: null })],
  }
  applyBlockOperation(blocks, operation)
  applyBlockOperation(blocks, invertBlockOperation(operation))
  expect(idsInOrder(blocks)).toEqual(idsInOrder(tree()))
})

it('shows every block, also one below itself, and hides what is folded', () => {
  const lost = plantTree([block('a', 'b'), block('b', 'a'), block('c', 'gone')])
  expect(idsInOrder(lost).toSorted()).toEqual(['a', 'b', 'c'])
  const heading = (id: string, level: number) => block(id, null, { block_type: `heading${level}` })
  const page = plantTree([heading('h', 1), block('x'), heading('i', 2), heading('j', 1), block('y')])
  expect(rowsInView(page, ({ id }) => id === 'h').map(({ id }) => id)).toEqual(['h', 'j', 'y'])
})

it.each([
  ['Fire it **hot**', { text: 'Fire it hot', marks: [{ kind: 'bold', from: 8, to: 11 }] }],
  ['Fire it ** hot**', undefined],
  ['Fire it *hot**', undefined],
])('reads what is bold in "%s" as it is typed', (text, read) => {
  const bold = readBold({ text }, text.length)
  expect(bold).toEqual(read)
})
