import { expect, it } from 'vitest'
import { writeCsv } from '~/packages/core/files/csvText'
import { readCsv } from './csv'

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
  ['Vik, Oslo;=1+1;-2', `"Vik, Oslo;'=1+1;-2"`],
  ['Vik, Oslo\t@SUM(A1)', `"Vik, Oslo\t'@SUM(A1)"`],
  ['Vik;"=1+1;-2', `"Vik;'""=1+1;-2"`],
  ["Oslo\n'=1+1", `"Oslo\n''=1+1"`],
])('writes %s so that no spreadsheet program runs it, and reads it back', async (text, written) => {
  expect(writeCsv([[text]])).toBe(written)
  expect(await readCsv(new Blob([written]))).toEqual([[text]])
})

it.each([
  [
    '"Vik, Åse","say ""hi"""\r\n,,\r\nLina,"two\nlines"',
    [
      ['Vik, Åse', 'say "hi"'],
      ['', '', ''],
      ['Lina', 'two\nlines'],
    ],
  ],
  [
    '\uFEFFname;price\nbowl;1,50\n\n',
    [
      ['name', 'price'],
      ['bowl', '1,50'],
    ],
  ],
])('reads what other programs write: %j', async (text, rows) => {
  expect(await readCsv(new Blob([text]))).toEqual(rows)
})

it('reads files that are older than Unicode', async () => {
  expect(await readCsv(new Blob([new Uint8Array([0xc5, 0x73, 0x65])]))).toEqual([['Åse']])
})
