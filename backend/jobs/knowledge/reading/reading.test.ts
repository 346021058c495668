import { strToU8, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'
import { cutPassages } from './cutPassages'
import { readFileText } from './readFileText'

const pdf = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj 2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 300 300]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>endobj
4 0 obj<</Length 43>>stream
BT /F1 12 Tf 10 100 Td (Cobalt series) Tj ET
endstream endobj 5 0 obj<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>endobj trailer<</Root 1 0 R>>`
const office = (parts: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(parts).map(([name, xml]) => [name, strToU8(xml)])))

it.each([
  ['notes.pdf', strToU8(pdf), 'Cobalt series'],
  [
    'Celadon.docx',
    office({
      'word/document.xml':
        '<w:tbl><w:p><w:r><w:t xml:space="preserve">Sieve </w:t></w:r><w:r><w:tab/><w:t>twice &amp; fire</w:t></w:r></w:p></w:tbl><w:p/><w:p><w:t>Cone&#160;6</w:t></w:p>',
    }),
    'Sieve  twice & fire\nCone\u00A06',
  ],
  [
    'Prices.xlsx',
    office({
      'xl/sharedStrings.xml': '<sst><si><t>Oxide</t></si><si><r><t>Co</t></r><r><t>balt</t></r></si></sst>',
      'xl/worksheets/sheet10.xml': '<row r="1"><c t="inlineStr"><is><t>Last</t></is></c></row>',
      'xl/worksheets/sheet2.xml':
        '<row r="1"><c r="A1" t="s"><v>0</v></c><c r="B1"/></row><row r="2"><c t="s"><v>1</v></c><c><v>42.5</v></c></row>',
    }),
    'Oxide\nCobalt\t42.5\n\nLast',
  ],
  ['Fair.pptx', office({ 'ppt/slides/slide1.xml': '<a:p><a:r><a:t>Spring fair</a:t></a:r></a:p>' }), 'Spring fair'],
  ['replaced.pdf', strToU8('Only text'), 'Only text'],
  ['old.txt', new Uint8Array([0x42, 0x6c, 0xe5]), 'Blå'],
  ['wide.txt', new Uint8Array([0xfe, 0xff, 0, 0x42, 0, 0xe5]), 'Bå'],
  ['photo.jpg', new Uint8Array([1, 2]), ''],
])('reads %s', async (name, file, text) => {
  const type = name.endsWith('jpg') ? 'image/jpeg' : name === 'replaced.pdf' ? 'text/plain' : ''
  expect(await readFileText(file, type, name)).toBe(text)
})

const oldOffice = (part: string) =>
  new Uint8Array(Buffer.concat([Buffer.from([0xd0, 0xcf, 0x11, 0xe0]), Buffer.from(part, 'utf16le')]))

it.each([
  ['broken.pdf', '%PDF-1.4 nothing', 'The PDF is damaged'],
  ['broken.docx', 'PK', 'The file is damaged'],
  ['old.xls', oldOffice('Workbook'), 'old format'],
  ['locked.xlsx', oldOffice('EncryptedPackage'), 'only with its password'],
])('says what is the matter with %s', async (name, file, problem) => {
  await expect(readFileText(typeof file === 'string' ? strToU8(file) : file, '', name)).rejects.toThrow(problem)
})

it('cuts a text between its paragraphs, and a long one between its words', () => {
  const [one, two, long] = ['a '.repeat(400).trim(), 'b '.repeat(400).trim(), 'cobalt '.repeat(400).trim()]
  const passages = cutPassages(`${one}\n\n${two}\n${long}`)
  expect(passages.slice(0, 2)).toEqual([one, two])
  expect(passages.every((passage) => passage.length <= 1201 && !/\bcob$/.test(passage))).toBe(true)
  expect(
    passages
      .slice(2)
      .join(' ')
      .match(/cobalt/g),
  ).toHaveLength(400)
})

it('takes the text out of the blocks of a page', () => {
  const blocks = [
    { block_type: 'text', content: { text: ' Fire slowly ' }, children: [{ type: 'paragraph', content: 'Then wait' }] },
    { block_type: 'list', content: { items: [{ text: 'Clay' }, { text: 5 }, { text: 'Glaze' }] } },
    { block_type: 'table', content: { headers: ['Cone', 'Heat'], rows: [['6', 1222], 'none', ['10', '1285']] } },
    { content: 'lost', children: [{ type: 'text', content: 'lost too' }] },
    { type: 'list', items: ['Sieve', 'Pour'] },
    { block_type: 'paragraph', content: { text: 'To 1060 1080', marks: [{ from: 3, to: 8, kind: 'strikethrough' }] } },
  ]
  expect(extractBlocksText(blocks)).toBe(
    'Fire slowly\n\nThen wait\n\nClay\nGlaze\n\nCone\tHeat\n\n6\t\n10\t1285\n\nSieve\nPour\n\nTo ~~1060~~ 1080',
  )
})
