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

it.each([
  ['nb', undefined, '1250,5'],
  ['nb', '#,##0.00 "kr"', '1 250,50'],
  ['de', '[$€-407] #,##0.00;[Red]-#,##0.00', '1.250,50'],
  ['en', '0%', '125050%'],
])('writes the number of a cell in %s with the format %s as it shows it', async (locale, numFmt, text) => {
  const cells = new Map([['0,0', { value: 1250.5, style: { numFmt } }]])
  const bytes = await writeXlsx({ sheets: [{ name: 'Prices', rows: [[1250.5]], cells }] })
  const [[shown = ''] = []] = await readTable(new File([bytes as Uint8Array<ArrayBuffer>], 'prices.xlsx'), locale)
  expect(shown.replace(/\s/g, ' ')).toBe(text)
})
