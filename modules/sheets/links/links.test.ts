/*
 * Checks links from both sides: which typed texts count as an address, and where the link of a
 * cell leads once formulas are calculated.
 */
import { expect, it } from 'vitest'
import { createCalculation } from '~/modules/sheets/calculation/calculate'
import { linkOf } from '~/modules/sheets/grid/cellLook'
import { emptySheet } from '~/modules/sheets/model/sheet'
import { openStored } from '~/modules/sheets/model/storedWorkbook'
import { createWorkbook } from '~/modules/sheets/model/workbook'
import { linkOfText } from './linkOfText'

// A host alone needs a known ending or one of two letters. "pdf" is neither, "js" is excluded by
// name, and "Smith" goes on after two letters. The space in the last text keeps it from being an
// address as a whole.
it.each([
  ['halden.example', 'https://halden.example'],
  ['www.halden.example/menu?day=1', 'https://www.halden.example/menu?day=1'],
  ['ann@halden.example', 'mailto:ann@halden.example'],
  ['report.pdf', undefined],
  ['Node.js', undefined],
  ['Mr.Smith', undefined],
  ['Visit halden.example', undefined],
])('knows whether "%s" is an address', (text, link) => expect(linkOfText(text)).toBe(link))

it('leads where HYPERLINK or the file of a cell says, and nowhere that harms', () => {
  const cells = {
    A1: { value: null, formula: '=HYPERLINK("https://halden.example/"&A2,"Menu")' },
    A2: { value: 'today' },
    A3: { value: 'Prices', link: '#Prices!A1' },
    A4: { value: 'Free', link: 'javascript:alert(1)' },
  }
  // A1 is stored without a value, so its address and its words must come from the formula.
  const workbook = openStored(createWorkbook(), { sheets: [{ ...emptySheet('Links'), cells }], activeSheetId: '' })
  const calculation = createCalculation(workbook)
  calculation.begin()
  const sheet = workbook.order()[0]!
  expect([0, 1, 2, 3].map((row) => linkOf({ calculation }, sheet, row, 0))).toEqual([
    'https://halden.example/today',
    undefined,
    '#Prices!A1',
    undefined,
  ])
  // The second argument is what the cell shows; the first only leads somewhere.
  expect(calculation.valueAt(sheet, 0, 0)).toBe('Menu')
})
