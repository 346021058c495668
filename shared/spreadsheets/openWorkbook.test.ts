import { readFile } from 'node:fs/promises'
import { strToU8, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { LockedWorkbookError, openWorkbook } from './openWorkbook'

const open = async (name: string) => openWorkbook(await readFile(`shared/spreadsheets/fixtures/${name}`), name)

it('reads the cells of old workbooks as they are, beside a chart and below copied formulas that give texts', async () => {
  const withChart = await open('chart.xls')
  expect(withChart).toMatchObject({ hasCharts: true, sheets: [{ name: 'Firing' }] })
  expect(withChart.sheets[0]?.rows.slice(0, 3).map(([first]) => first)).toEqual([
    'Bowls of the year',
    'Month',
    'January',
  ])
  expect(withChart.sheets[0]?.merges).toEqual([{ startRow: 0, endRow: 0, startCol: 0, endCol: 2 }])
  const copied = await open('formula-text.xls')
  expect(copied.sheets[0]?.rows.map((row) => row[2])).toEqual(['Label', 'Bowl, glazed', 'Plate, glazed', 'Cup, glazed'])
})

it('opens a workbook in which a sheet is nothing but a chart, and says which ones are locked', async () => {
  const { sheets, hasCharts } = await open('chart-sheet.xlsx')
  expect([sheets.map(({ name }) => name), hasCharts]).toEqual([['Bowls'], true])
  const locked = zipSync({
    mimetype: [strToU8('application/vnd.oasis.opendocument.spreadsheet'), { level: 0 }],
    'META-INF/manifest.xml': strToU8('<manifest:file-entry><manifest:encryption-data/></manifest:file-entry>'),
    'content.xml': strToU8('?'),
  })
  await expect(openWorkbook(locked, 'costs.ods')).rejects.toThrow(LockedWorkbookError)
})
