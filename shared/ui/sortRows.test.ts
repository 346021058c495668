import { expect, it } from 'vitest'
import { sortRows, type SortValue } from './sortRows'

it.each<[SortValue[], SortValue[], SortValue[]]>([
  [
    [10, null, 9],
    [9, 10, null],
    [10, 9, null],
  ],
  [
    ['Rule 10', '', 'åre', 'rule 9', 'Zone'],
    ['rule 9', 'Rule 10', 'Zone', 'åre', ''],
    ['åre', 'Zone', 'Rule 10', 'rule 9', ''],
  ],
])('sorts %j both ways, and keeps what is empty at the end', (values, up, down) => {
  const sorted = (isDescending: boolean) => sortRows(values, (value) => value, isDescending, 'nb')
  expect(sorted(false)).toEqual(up)
  expect(sorted(true)).toEqual(down)
})
