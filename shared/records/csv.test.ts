import { expect, it } from 'vitest'
import { fromCsvField, writeCsv } from './csv'

it.each([
  ['=HYPERLINK("http://x.example")', `"'=HYPERLINK(""http://x.example"")"`],
  ['@SUM(A1)', "'@SUM(A1)"],
  ['-2+cmd', "'-2+cmd"],
  ["'=already", "''=already"],
  ['+47 22 33 44 55', '+47 22 33 44 55'],
  ['+1 (555) 010-0199', '+1 (555) 010-0199'],
  ['-1 250,50', '"-1 250,50"'],
  ['-1e-7', '-1e-7'],
  ["Åse's kiln", "Åse's kiln"],
])('writes %s so that no spreadsheet program runs it, and reads it back', (text, written) => {
  expect(writeCsv([[text]])).toBe(written)
  const unquoted = written.startsWith('"') ? written.slice(1, -1).replaceAll('""', '"') : written
  expect(fromCsvField(unquoted)).toBe(text)
})
