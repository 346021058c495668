import { expect, it } from 'vitest'
import { idsAbove, treeRows, type TreeItem } from './treeRows'

const item = (id: string, parentId: string | null = null): TreeItem => ({ id, parentId, label: id })
const items = [item('cups', 'shop'), item('shop'), item('press'), item('blue', 'cups'), item('lost', 'deleted')]

it('shows what is open, each below its parent, and keeps what has lost its parent', () => {
  const shown = treeRows(items, new Set(['shop'])).map(({ item: { id }, depth, isOpen }) => [id, depth, isOpen])
  expect(shown).toEqual([
    ['shop', 0, true],
    ['cups', 1, false],
    ['press', 0, undefined],
    ['lost', 0, undefined],
  ])
})

it('finds the way to an item, also where two folders hold each other', () => {
  expect(idsAbove(items, 'blue')).toEqual(['shop', 'cups'])
  expect(idsAbove([item('a', 'b'), item('b', 'a')], 'a')).toEqual(['a', 'b'])
})
