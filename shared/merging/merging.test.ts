import { expect, it } from 'vitest'
import { matchMergeColumns } from './matchColumns'
import { mergeTableProblem, parseMergeCsv, parseMergeJson, parsePasted, readMergeFile } from './mergeTable'
import { scoreNameSimilarity } from './names'
import { isWebPageLink, rankMergeColumns } from './valueShapes'

it.each([
  ['a comma within quotes', 'name, role\r\nAnna ,"Press, radio"\n\n', [{ name: 'Anna', role: 'Press, radio' }]],
  ['rows copied from a table', 'name\trole\nAnna\t"Two\nlines"', [{ name: 'Anna', role: 'Two\nlines' }]],
  [
    'short rows, and formulas as they were',
    "name;role\nAnna\n'=1+1;2;3",
    [
      { name: 'Anna', role: '' },
      { name: '=1+1', role: '2' },
    ],
  ],
])('reads %s', (_, text, rows) => {
  expect(parseMergeCsv(text)).toEqual({ columns: ['name', 'role'], rows })
})

it('reads JSON, also a single record', () => {
  expect(parseMergeJson('{"a": 1}')).toEqual({ columns: ['a'], rows: [{ a: '1' }] })
  expect(parsePasted('[{"a": null}, {"b": true}]').rows).toEqual([
    { a: '', b: '' },
    { a: '', b: 'true' },
  ])
})

it.each([
  ['an empty file', ' \n\n', 'table.csv', 'No data found'],
  ['a heading alone', 'name,role\n', 'table.csv', 'This table has only its heading: there are no rows below it'],
  ['broken JSON', '[{"a": 1]', 'table.json', /^This JSON could not be read: ./],
  ['an empty list', '[]', 'table.json', 'Empty JSON array'],
])('tells %s from the others', async (_, text, name, problem) => {
  expect(mergeTableProblem(await readMergeFile(new File([text], name)))).toMatch(problem)
})

it.each([
  ['https://en.wikipedia.org/wiki/Potter', true],
  ['https://a.example/Media/File:Potter.jpg', true],
  ['x.com/halden/status/1', true],
  ['https://www.google.com/imgres?url=a', true],
  ['https://www.dropbox.com/s/1/maya.png', false],
  ['https://netflix.com/maya.png', false],
  ['https://upload.wikimedia.org/maya.png', false],
])('tells pages from pictures: %s', (address, isPage) => {
  expect(isWebPageLink(address)).toBe(isPage)
})

const table = parseMergeCsv('Full name,Job title,Photo,Ground\nAnna,Press,https://a.example/1.png,#33483f')

it('puts columns that suit a kind first', () => {
  expect(rankMergeColumns(table.columns, 'image', table.rows[0])).toEqual({
    recommended: ['Photo'],
    other: ['Full name', 'Job title', 'Ground'],
  })
  expect(rankMergeColumns(table.columns, 'text', table.rows[0]).recommended).toEqual(['Full name', 'Job title'])
  expect(rankMergeColumns(table.columns, 'color').other).toEqual([])
})

it('finds the column of each field, and none twice', () => {
  const fields = [
    { tag: 'name', kind: 'text' as const },
    { tag: 'role', kind: 'text' as const },
    { tag: 'portrait', kind: 'image' as const },
    { tag: 'badge', kind: 'color' as const },
    { tag: 'price', kind: 'text' as const },
  ]
  expect(matchMergeColumns(fields, table)).toEqual({
    name: 'Full name',
    role: 'Job title',
    portrait: 'Photo',
    badge: 'Ground',
  })
})

it('compares names however they are written', () => {
  expect(scoreNameSimilarity('Logo', 'logo')).toBe(100)
  expect(scoreNameSimilarity('company_logo', 'logo')).toBe(74)
  expect(scoreNameSimilarity('Fornavn', 'First name')).toBe(90)
  expect(scoreNameSimilarity('Colour', 'Price')).toBe(0)
})
