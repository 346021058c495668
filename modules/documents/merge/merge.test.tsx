import { writeXlsx } from 'hucre/xlsx'
import { expect, it } from 'vitest'
import { localText } from '~/packages/db/textStore'
import { readMergeFile } from '~/shared/merging/mergeTable'
import { letterOf } from './letters'
import type { MergeDraft } from './mergeDraft'
import { asMergeTemplate, fieldsOfTemplate } from './mergeTemplate'
import { escapeMerged, guessMergeFieldType, parseMergeCsv, recordsOf } from './mergeValues'
import { lettersWithGaps } from './PreviewLetters'
import { renderMergeTemplate } from './renderMergeTemplate'

it.each([
  ['{{#if a}}yes{{/if}}{{#unless a}}no{{/unless}}', { a: 0 }, 'no'],
  ['{{#if a}}yes{{/if}}{{#unless a}}no{{/unless}}', { a: '0' }, 'yes'],
  ['{{#if a}}yes{{/if}}{{#unless a}}no{{/unless}}', {}, 'no'],
  ['{{#each a}}{{@index}}:{{n}} {{/each}}', { a: '[{"n":"x"},{"n":"y"}]' }, '0:x 1:y '],
  ['{{#each a}}[{{this}}]{{/each}}', { a: 'red, green , blue' }, '[red][green][blue]'],
  ['{{#each a}}x{{/each}}', { a: '{"n":1}' }, ''],
  ['{{#each a}}{{this}}{{b}}{{/each}}', { a: 'x,y', b: '!' }, 'x!y!'],
  [
    '{{postcode}} {{fee_amount}} {{created}}',
    { postcode: '0150', fee_amount: 1200, created: '2026-03-01' },
    '0150 1,200 Mar 1, 2026',
  ],
  ['{{country_code}} {{county_number}}', { country_code: '+47', county_number: '0301' }, '+47 0301'],
  ['{{missing}}{{constructor}}', {}, ''],
])('fills %s', (template, record, text) => {
  expect(renderMergeTemplate(template, record)).toBe(text)
})

it.each([
  ['en-DE', '1,250', '1,250'],
  ['en-DE', '1,250.5', '1.250,50'],
  ['de', '1.250', '1.250'],
  ['de', '1250.5', '1.250,50'],
])('writes in %s the amount %s as %s, and makes no thousand a fraction', (locale, amount, text) => {
  expect(renderMergeTemplate('{{amount}}', { amount }, { locale })).toBe(text)
})

it('writes the sums of a workbook by the customs of the company, whatever language somebody reads', async () => {
  localText.set('cached_current_workspace', JSON.stringify({ country_code: 'DE', settings: {} }))
  const cells = new Map([['1,0', { value: 1250, style: { numFmt: '#,##0' } }]])
  const bytes = await writeXlsx({ sheets: [{ name: 'Prices', rows: [['amount'], [1250]], cells }] })
  const table = await readMergeFile(new File([bytes as Uint8Array<ArrayBuffer>], 'prices.xlsx'))
  const [record = {}] = recordsOf(table, { amount: 'amount' })
  expect(renderMergeTemplate('{{amount}}', record, { locale: 'en-DE' })).toBe('1.250')
})

it('reads a table without losing a digit, and guesses what its columns hold', () => {
  const text = 'postcode,phone,points,member,note\n0150,004799887766554433,42,TRUE,\n'
  expect(parseMergeCsv(text)).toEqual([
    { postcode: '0150', phone: '004799887766554433', points: 42, member: true, note: '' },
  ])
  expect(parseMergeCsv('only,a,heading')).toEqual([])
  expect(['updated_amount', 'is_active', 'company'].map(guessMergeFieldType)).toEqual(['date', 'boolean', 'text'])
})

it('lets no value bring markup or fields of its own', () => {
  const record = {
    name: 'Café Linnea <info@linnea.example>',
    note: '{{secret}}',
    secret: 'x',
    all: '["<b>","{{secret}}"]',
  }
  const template = '<p>{{name}} {{note}} {{#each all}}{{this}}{{/each}}</p>'
  const { body } = new DOMParser().parseFromString(
    renderMergeTemplate(template, record, { escape: escapeMerged }),
    'text/html',
  )
  expect(body.textContent).toBe('Café Linnea <info@linnea.example> {{secret}} <b>{{secret}}')
})

const tag = (kind: string, name = 'a') => `<span data-merge="${kind}" data-name="${name}">?</span>`

it.each([
  ['a greeting in a line', `<p>${tag('if')}Dear <b>${tag('field')}</b>${tag('end-if')}, hello</p>`, '<p>, hello</p>'],
  ['a whole paragraph', `<p>One</p><p>${tag('if')}Two${tag('end-if')}</p>`, '<p>One</p>'],
  [
    'several paragraphs',
    `<p>${tag('if')}</p><h2>Two</h2><p>Three</p><p>${tag('end-if')}</p><p>Four</p>`,
    '<p>Four</p>',
  ],
  [
    'an item of a list',
    `<ul><li><p>${tag('each', 'l')}${tag('field', 'this')}${tag('end-each', 'l')}</p></li></ul>`,
    '<ul><li><p>x</p></li><li><p>y</p></li></ul>',
  ],
  ['words in a line', `<p>${tag('each', 'l')}${tag('field', 'this')};${tag('end-each', 'l')}</p>`, '<p>x;y;</p>'],
  [
    'a row of a table',
    `<table><tbody><tr><td>${tag('each', 'l')}${tag('field', 'this')}</td><td>1${tag('end-each', 'l')}</td></tr></tbody></table>`,
    '<table><tbody><tr><td>x</td><td>1</td></tr><tr><td>y</td><td>1</td></tr></tbody></table>',
  ],
])('leaves out or repeats %s as a whole', (_, html, expected) => {
  expect(renderMergeTemplate(asMergeTemplate(`<section>${html}</section>`), { l: 'x,y' })).toBe(
    `<section>${expected}</section>`,
  )
})

it('closes the gap where a line of an address has nothing', () => {
  const html = `<section><p>${tag('field')} ${tag('field', 'b')}<br>Street 1<br>${tag('field', 'c')}</p></section>`
  const letter = (record: object) => letterOf(asMergeTemplate(html), { ...record }, {})
  expect(letter({})).toBe('<section><p>Street 1</p></section>')
  expect(letter({ b: 'Bo', c: 'Oslo' })).toBe('<section><p> Bo<br>Street 1<br>Oslo</p></section>')
})

it('knows which fields a letter asks for', () => {
  const template = '{{#if name}}{{name}}{{/if}}{{#each lines}}{{piece}} {{year}}{{/each}}'
  expect(fieldsOfTemplate(template, ['year'])).toEqual(['name', 'lines', 'year'])
})

it('finds the letters in which a field stays empty, unless the letter cares for that', () => {
  const rows = [{ Name: 'Ida', Note: '' }, { Name: ' ', Note: '' }, { Name: 'Jon', Note: 'Hi' }, { Note: '' }]
  const draft: MergeDraft = {
    table: { columns: ['Name', 'Note'], rows: rows as Record<string, string>[] },
    matching: { name: 'Name', note: 'Note' },
    step: 'preview',
    documentId: '',
  }
  const fields = ['name', 'note', 'unmatched'].map((tag) => ({ tag, kind: 'text' as const }))
  expect(lettersWithGaps(draft, fields, 'Dear {{name}}{{#if note}}: {{note}}{{/if}}')).toEqual([1, 3])
})
