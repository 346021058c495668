import { writeXlsx } from 'hucre/xlsx'
import { expect, it } from 'vitest'
import { readTable } from './readTable'

it('reads truths, days and sums of a workbook as they are written in text files', async () => {
  const rows = [
    ['Name', 'Course', 'Fee', 'Since', 'Post code'],
    ['Aiko', true, 0.1 + 0.2, new Date('2026-05-14'), 155],
  ]
  const cells = new Map([['1,4', { value: 155, style: { numFmt: '0000' } }]])
  const bytes = await writeXlsx({ sheets: [{ name: 'Members', rows, cells }] })
  const table = await readTable(new File([bytes as Uint8Array<ArrayBuffer>], 'members.xlsx'))
  expect(table[1]).toEqual(['Aiko', 'TRUE', '0.3', '2026-05-14', '0155'])
})
