import { expect, it } from 'vitest'
import { sheetRows } from './sheetRows'

it('writes the cells of a sheet in their rows and columns', () => {
  const cells = { A1: { value: 'Vase' }, AB3: { value: 240 }, C2: { value: '' }, B1: { value: 0 }, D9: { value: null } }
  const rows = sheetRows({ cells })
  expect(rows.map((row) => row.length)).toEqual([28, 28, 28])
  expect([rows[0]?.slice(0, 3), rows[2]?.at(-1)]).toEqual([['Vase', '0', ''], '240'])
})
