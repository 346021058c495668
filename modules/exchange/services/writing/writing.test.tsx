import { strFromU8, unzipSync } from 'fflate'
import { expect, it } from 'vitest'
import { fontClassOf } from '~/modules/exchange/services/pdf/textFonts'
import { parsePdfColor } from '~/modules/exchange/services/pdf/pdfColors'
import { defaultPageSettings } from '~/shared/writing/document/pageSettings'
import { documentFile } from './documentFile'
import { normalizeDocxColor } from './docxRuns'
import { tableColumnWidths } from './tableWidths'
import { writeDocx } from './writeDocx'

const html = [
  '<section><h2>Glazes</h2><p>Cone <strong>6 </strong>and <span data-suggestion-delete="">old</span><span data-suggestion-insert="">new</span> *</p>',
  '<p><span data-suggestion-delete="">Struck</span></p><ol start="3"><li><p>Pine</p></li><li data-list-level="1"><p>matt</p></li><li><p>Ember</p></li></ol>',
  '<ol data-list-scheme="legal"><li><p>Scope</p></li><li data-list-level="1"><p>Goods</p></li></ol>',
  '<table><tbody><tr><td rowspan="2"><p>Ash</p></td><td><p>12</p></td></tr><tr><td><p>a|b</p><p>c</p></td></tr></tbody></table></section>',
].join('')

it.each([
  [
    'markdown' as const,
    '## Glazes\n\nCone **6** and new \\*\n\n3. Pine\n   1. matt\n4. Ember\n\n1. Scope\n\n1.1. Goods\n\n| Ash | 12 |\n| --- | --- |\n|  | a\\|b<br>c |\n',
  ],
  [
    'text' as const,
    'Glazes\nCone 6 and new *\n3. Pine\n  a. matt\n4. Ember\n1. Scope\n  1.1. Goods\nAsh\t12\n\ta|b c\n',
  ],
])('writes a text as %s, with all that was suggested', async (form, text) => {
  const document = { title: 'Kiln', language: 'en', html, settings: defaultPageSettings }
  expect(await documentFile(document, form)).toMatchObject({ content: text })
})

it('begins a new page with the title of the contents, not with their first line', async () => {
  const entry = '<div class="doc-listing-entry"><span class="doc-listing-text">Kilns</span></div>'
  const contents = `<div class="doc-listing"><div class="doc-listing-title">Contents</div>${entry}</div>`
  const text = `<section><p>Cover</p><hr>${contents}</section>`
  const document = { title: 'Kiln', language: 'en', html: text, settings: defaultPageSettings, pictures: new Map() }
  const parts = unzipSync(new Uint8Array(await (await writeDocx(document)).arrayBuffer()))
  const paragraphs = strFromU8(parts['word/document.xml']!).split('</w:p>')
  const breaking = paragraphs.filter((one) => one.includes('<w:pageBreakBefore/>'))
  expect(breaking.map((one) => one.replaceAll(/<[^>]*>/g, ''))).toEqual(['Contents'])
})

it('lets lines grow with the pictures in them, also where a program takes their height for fixed', async () => {
  const document = { title: 'Kiln', language: 'en', html, settings: defaultPageSettings, pictures: new Map() }
  const parts = unzipSync(new Uint8Array(await (await writeDocx(document)).arrayBuffer()))
  const heights = ['styles', 'document'].flatMap(
    (part) => strFromU8(parts[`word/${part}.xml`]!).match(/<w:spacing[^>]* w:line=[^>]*>/g) ?? [],
  )
  expect(heights.filter((height) => !height.includes('w:lineRule="auto"'))).toEqual([])
})

it.each([
  ['<p>Angebot</p>', 'de-DE'],
  [`<p>${'The glaze that you have ordered is here, and we are sending it to you. '.repeat(4)}</p>`, 'en-US'],
])('says in which language its words are, so that no program underlines them', async (text, spelling) => {
  const document = { title: 'Kiln', language: 'de', html: text, settings: defaultPageSettings, pictures: new Map() }
  const parts = unzipSync(new Uint8Array(await (await writeDocx(document)).arrayBuffer()))
  expect(strFromU8(parts['word/styles.xml']!)).toContain(`<w:lang w:val="${spelling}"`)
})

it('says which words, lines and tables are read from the right', async () => {
  const table = '<table><tbody><tr><td><p>قبل</p></td><td><p>SPF 50</p></td></tr></tbody></table>'
  const list = '<ul><li><p style="text-align: left">عيادة (Lulwa Clinic 2), هنا</p></li></ul>'
  const text = `<section>${list}${table}<p>The word שלום עולם, twice</p></section>`
  const document = { title: 'Kiln', language: 'en', html: text, settings: defaultPageSettings, pictures: new Map() }
  const parts = unzipSync(new Uint8Array(await (await writeDocx(document)).arrayBuffer()))
  const written = strFromU8(parts['word/document.xml']!)
  expect(written).toContain('<w:bidiVisual/>')
  const lines = written.split('</w:p>').map((line) => ({
    isMirrored: line.includes('<w:bidi/>'),
    align: /<w:jc w:val="(\w+)"/.exec(line)?.[1],
    runs: [...line.matchAll(/<w:r>(.*?)<\/w:r>/g)].map(
      ([, run = '']) => `${run.includes('<w:rtl/>') ? '←' : '→'}${run.replaceAll(/<[^>]*>/g, '')}`,
    ),
  }))
  expect(lines.slice(0, 4)).toEqual([
    { isMirrored: true, align: 'right', runs: ['←عيادة (', '→Lulwa Clinic 2', '←), هنا'] },
    { isMirrored: true, align: undefined, runs: ['←قبل'] },
    { isMirrored: false, align: undefined, runs: ['→SPF 50'] },
    { isMirrored: false, align: undefined, runs: ['→The word ', '←שלום עולם', '→, twice'] },
  ])
})

it.each([
  ['#abc', 'AABBCC'],
  ['#a1b2c3d4', 'A1B2C3'],
  ['rgb(100%, 0%, 50%)', 'FF0080'],
  ['rgba(300, -5, 10, 0.5)', 'FF000A'],
  ['currentColor', undefined],
  ['#abcde', undefined],
])('reads the colour %s for a word processor', (text, color) => expect(normalizeDocxColor(text)).toBe(color))

it('reads colours that a style sheet gives by their hue', () => {
  expect(parsePdfColor('hsl(120deg, 100%, 50%)')).toEqual({ r: 0, g: 1, b: 0 })
  expect(parsePdfColor('inherit')).toBeNull()
})

it.each([
  ['Georgia, serif', 'serif'],
  ['Inter, sans-serif', 'sans'],
  ['JetBrains Mono', 'mono'],
])('finds a stand-in for %s', (family, kind) => expect(fontClassOf(family)).toBe(kind))

it.each([
  ['<tr><td colwidth="100">a</td><td colwidth="200">b</td></tr>', 2, [100, 200]],
  ['<colgroup><col style="width: 90px"><col><col></colgroup><tr><td>a</td></tr>', 3, [90, 90, 90]],
  ['<tr><td colspan="3" colwidth="50">a</td></tr>', 3, [50, 50, 50]],
  ['<tr><td>a</td></tr>', 1, null],
])('finds the columns of %s', (rows, count, widths) => {
  const table = document.createElement('table')
  table.innerHTML = rows
  expect(tableColumnWidths(table, count)).toEqual(widths)
})
