import { expect, it } from 'vitest'
import { cellKey, MAX_COLS } from '~/modules/sheets/model/address'
import type { Cell } from '~/modules/sheets/model/sheet'
import { sortRangePlan } from './sortRangePlan'
import { suggestPatternFill } from './suggestPatternFill'

const cellsOf = (rows: (Cell['value'] | undefined)[][]): Record<string, Cell> =>
  Object.fromEntries(
    rows.flatMap((row, r) => row.flatMap((value, c) => (value === undefined ? [] : [[cellKey(r, c), { value }]]))),
  )
const column = (...values: (Cell['value'] | undefined)[]) => cellsOf(values.map((value) => ['x', value]))

it.each([
  ['a heading above numbers stays', column('Sum', 10, 9, undefined, 11), true, 1, [2, 1, 4, 3]],
  ['empty cells stay last', column(3, undefined, 1, ''), false, 0, [0, 2, 1, 3]],
  ['a year is no heading', column('2024', 5, 7), false, 0, [0, 2, 1]],
  ['among words there is no heading', column('b', 'a', 'c'), true, 0, [1, 0, 2]],
  ['equal ones keep their order', column(1, 2, 1), true, 0, [0, 2, 1]],
] as const)('sorts a whole sheet: %s', (_, cells, isAscending, firstSortRow, rowMap) => {
  expect(sortRangePlan(cells, undefined, undefined, 1, isAscending)).toMatchObject({
    firstSortRow,
    colEnd: MAX_COLS - 1,
    rowMap,
  })
})

it('sorts only what is chosen, by its first column if it has to', () => {
  const cells = cellsOf([
    ['Name', 3],
    ['b', 2],
    ['a', 1],
  ])
  const selection = { start: { row: 2, col: 1 }, end: { row: 1, col: 0 } }
  expect(sortRangePlan(cells, 1, selection, 5, true)).toEqual({
    firstSortRow: 1,
    rowEnd: 2,
    colStart: 0,
    colEnd: 1,
    rowMap: [2, 1],
  })
  expect(sortRangePlan(cells, 0, { start: { row: 1, col: 0 }, end: { row: 1, col: 1 } }, 0, true)).toBeUndefined()
})

it.each([
  ['john smith', 'John Smith', 'mary-jane watson', 'Mary-Jane Watson'],
  ['ana lima', 'Ana Lima', 'josé garcía', 'José García'],
  ['Smith, John', 'John Smith', 'Lind, Jonas', 'Jonas Lind'],
  ['ID-5071', '5071', 'ID-88', '88'],
  ['John Smith', 'J.S.', 'Aiko Maeda', 'A.M.'],
  ['cat', 'the cat!', 'dog', 'the dog!'],
])('learns from %j that becomes %j', (input, output, other, wanted) => {
  const cells = cellsOf([[input, output], [other], ['']])
  expect(suggestPatternFill(cells, 1, 2, cellKey)).toEqual({
    sourceCol: 0,
    suggestions: [{ row: 1, col: 1, text: wanted }],
  })
})

it('proposes nothing over what is written, and nothing that the examples don’t show', () => {
  expect(suggestPatternFill(cellsOf([['a', 'A'], ['b', 'x'], ['c']]), 1, 2, cellKey)).toBeUndefined()
  expect(
    suggestPatternFill({ ...cellsOf([['a', 'A'], ['b']]), B2: { value: 2, formula: '=1+1' } }, 1, 1, cellKey),
  ).toBeUndefined()
})
