import { strToU8, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { defaultPageSettings } from '~/shared/writing/document/pageSettings'
import { writeDocx } from '~/modules/exchange/services/writing/writeDocx'
import { readWordFile, type WordText } from './readWord'

async function read(file: Blob): Promise<WordText> {
  const text = await readWordFile(file)
  if (typeof text === 'string') throw new Error(text)
  return text
}

it('reads back what was written for a word processor', async () => {
  const settings = { ...defaultPageSettings, size: 'a4', marginLeft: 1.5, footerRight: 'Page {{PAGE}} of {{pages}}' }
  const html = [
    '<section><h1>Glazes</h1><p style="text-align: center">Cone <strong>6</strong> <a href="https://halden.example/">here</a></p>',
    '<ol><li><p>one</p></li><li data-list-level="1"><p>deeper</p></li></ol><p>between</p><ol><li><p>again</p></li></ol>',
    '<p><span data-suggestion-delete="" data-suggestion-id="word-1" data-author="Aiko" data-created-at="2026-10-01T10:00:00Z">old</span>',
    '<span data-suggestion-insert="" data-suggestion-id="word-2" data-author="Jonas" data-created-at="2026-10-02T10:00:00Z">new</span></p>',
    '<table><tbody><tr><td colspan="2" colwidth="100,200" style="background-color: #eeeeee"><p>a</p><p>b</p></td></tr>',
    '<tr><td colwidth="100"><p>c</p></td><td colwidth="200"><p>d</p></td></tr></tbody></table>',
    '<p>Fired<sup data-type="footnote-ref" data-note-id="word-footnote-1" data-note-type="footnote" data-label="1">1</sup></p><hr><p>next</p></section>',
    '<section data-orientation="landscape"><p>across</p></section>',
    '<section data-type="notes"><div data-type="footnote-content" data-note-id="word-footnote-1" data-note-type="footnote" data-label="1">',
    '<span class="footnote-text">At night</span></div></section>',
  ].join('')
  const file = await writeDocx({ title: 'Kiln', language: 'en', html, settings, pictures: new Map() })
  const text = await read(file)
  expect(text.html).toBe(html)
  expect(text.settings).toMatchObject({ size: 'a4', marginLeft: 1.5, footerRight: 'Page {{page}} of {{pages}}' })
})

it.each(['left', 'center', 'right'])('a picture that stands at the %s of its line stays there', async (position) => {
  const image = '<img src="kiln.png" width="200" height="100">'
  const picture = `<span data-image-wrapper="" data-wrap="inline" data-position="${position}">${image}</span>`
  const pictures = new Map([['kiln.png', { data: new Uint8Array([1]), type: 'png' as const, width: 200, height: 100 }]])
  const html = `<section><p>Kilns</p><p>${picture}</p></section>`
  const settings = defaultPageSettings
  const text = await read(await writeDocx({ title: 'Kiln', language: 'en', html, settings, pictures }))
  expect(text.html).toContain(`data-wrap="inline" data-position="${position}"><img`)
})

it('keeps quotes with all that is in them, contents, captions and comments for whoever gets the file', async () => {
  const quote =
    '<blockquote><h2>Terms</h2><p>We <strong>pay</strong></p><ul><li><p>in time</p></li><li data-list-level="1"><p>or before</p></li></ul>' +
    '<table><tbody><tr><td colwidth="300"><p>a</p></td></tr></tbody></table><p>always</p></blockquote>'
  const entry = (level: number, text: string, page: number) =>
    `<p class="doc-listing-entry" data-level="${level}" data-page="${page}"><span class="doc-listing-text">${text}</span><span class="doc-listing-page">${page}</span></p>`
  const listing = (attributes: string, ...entries: string[]) =>
    `<div class="doc-listing" ${attributes}><p class="doc-listing-title">Contents</p>${entries.join('')}</div>`
  const html = [
    `<section>${listing('data-type="table-of-contents" data-levels="2"', entry(1, 'Terms', 2), entry(2, 'Goods', 3))}${quote}`,
    `<p>We pay ${['within ', '<em>90</em>', ' days'].map((words) => `<span data-passage-id="word-comment-0">${words}</span>`).join('')}</p>`,
    '<p data-type="caption" class="doc-caption" data-label="Figure" data-number="2" data-number-text="2"><span class="doc-caption-text">: A <strong>kiln</strong></span></p>',
    `${listing('data-type="table-of-figures" data-label="Figure"', entry(1, 'Figure 2: A kiln', 3))}</section>`,
  ].join('')
  const said = { author: 'Nora Vik', date: '2026-10-01T09:00:00.000Z' }
  const replies = [{ ...said, text: 'Shorter\nnow' }]
  const comments = [
    { ...said, text: 'Too long?', passageId: 'word-comment-0', isResolved: false, replies },
    { ...said, text: 'All good', passageId: 'gone', isResolved: true, replies: [] },
  ]
  const settings = defaultPageSettings
  const text = await read(
    await writeDocx({ title: 'Kiln', language: 'en', html, settings, pictures: new Map(), comments }),
  )
  expect(text.html).toBe(html)
  expect(text.comments).toEqual([comments[0], { ...comments[1], passageId: 'word-comment-2' }])
})

const xml = (root: string, content: string) => strToU8(`<w:${root} xmlns:w="w" xmlns:w15="w15">${content}</w:${root}>`)
const run = (text: string) => `<w:r><w:t>${text}</w:t></w:r>`
const line = (text: string, properties = '') => `<w:p><w:pPr>${properties}</w:pPr>${text}</w:p>`
const item = (text: string, list: number, level: number, more = '') =>
  line(run(text), `${more}<w:numPr><w:ilvl w:val="${level}"/><w:numId w:val="${list}"/></w:numPr>`)
const level = (at: number, text: string) =>
  `<w:lvl w:ilvl="${at}"><w:start w:val="1"/><w:numFmt w:val="decimal"/><w:lvlText w:val="${text}"/></w:lvl>`

function wordFile(body: string): Blob {
  const relation = (kind: string) => `<Relationship Id="${kind}" Type="x/${kind}" Target="${kind}.xml"/>`
  const kinds = ['styles', 'numbering', 'comments', 'commentsExtended'].map(relation).join('')
  const comment = (id: number, author: string, text: string) =>
    `<w:comment w:id="${id}" w:author="${author}" w:date="2026-10-01T09:00:00Z"><w:p w15:paraId="p${id}">${run(text)}</w:p></w:comment>`
  const parts = {
    'word/document.xml': xml('document', `<w:body>${body}</w:body>`),
    'word/_rels/document.xml.rels': strToU8(`<Relationships>${kinds}</Relationships>`),
    'word/styles.xml': xml(
      'styles',
      '<w:style w:type="paragraph" w:styleId="H1"><w:name w:val="heading 1"/><w:rPr><w:sz w:val="40"/></w:rPr></w:style>' +
        '<w:style w:type="paragraph" w:styleId="Caption"><w:name w:val="caption"/></w:style>',
    ),
    'word/numbering.xml': xml(
      'numbering',
      `<w:abstractNum w:abstractNumId="0">${level(0, '%1.')}${level(1, '%1.%2')}</w:abstractNum><w:num w:numId="1"><w:abstractNumId w:val="0"/></w:num>`,
    ),
    'word/comments.xml': xml('comments', comment(1, 'Nora Vik', 'Too long?') + comment(2, 'Aiko', 'Shorter now')),
    'word/commentsExtended.xml': xml(
      'commentsEx',
      '<w15:commentEx w15:paraId="p1" w15:done="1"/><w15:commentEx w15:paraId="p2" w15:paraIdParent="p1"/>',
    ),
  }
  return new Blob([new Uint8Array(zipSync(parts))])
}

it('begins one page where a break is followed by a heading that always begins a page', async () => {
  const breaks = (count: number) => `<w:r>${'<w:br w:type="page"/>'.repeat(count)}</w:r>`
  const heading = `<w:p><w:pPr><w:pageBreakBefore/></w:pPr>${run('Patient')}</w:p>`
  const { html } = await read(wordFile(`${line(run('Consent') + breaks(1))}${heading}${heading}${line(breaks(2))}`))
  expect(html).toBe('<section><p>Consent</p><hr><p>Patient</p><hr><p>Patient</p><hr><hr></section>')
})

it('keeps the numbers of a contract, also where a list could not count them', async () => {
  const heading = '<w:pStyle w:val="H1"/>'
  const { html } = await read(
    wordFile(
      [
        item('Scope', 1, 0, heading),
        item('Deliveries', 1, 1),
        item('Returns', 1, 1),
        line(run('Unless agreed otherwise.')),
        item('Losses', 1, 1),
        item('Price', 1, 0, heading),
        item('Due', 1, 1),
      ].join(''),
    ),
  )
  const levels = /data-list-levels="([^"]*)"/.exec(html)?.[1]?.replaceAll('&quot;', '"') ?? ''
  expect(JSON.parse(levels)[1]).toMatchObject({ style: 'decimal', legal: true, after: '' })
  expect(html.replaceAll(/ data-list-levels="[^"]*"/g, '')).toBe(
    '<section><h1>1.\tScope</h1><ol start="2"><li data-list-level="1"><p>Deliveries</p></li><li data-list-level="1"><p>Returns</p></li></ol>' +
      '<p>Unless agreed otherwise.</p><p>1.3\tLosses</p><h1>2.\tPrice</h1><ol start="3"><li data-list-level="1"><p>Due</p></li></ol></section>',
  )
})

it('brings comments with their authors and answers, and says what it leaves out', async () => {
  const text = await read(
    wordFile(
      line(
        `${run('We pay ')}<w:commentRangeStart w:id="1"/>${run('within 90 days')}<w:commentRangeEnd w:id="1"/><w:r><w:object/></w:r>`,
      ),
    ),
  )
  expect(text.html).toContain('We pay <span data-passage-id="word-comment-1">within 90 days</span>')
  expect(text.comments).toEqual([
    {
      passageId: 'word-comment-1',
      text: 'Too long?',
      author: 'Nora Vik',
      date: '2026-10-01T09:00:00Z',
      isResolved: true,
      replies: [{ text: 'Shorter now', author: 'Aiko', date: '2026-10-01T09:00:00Z' }],
    },
  ])
  expect([...text.missing]).toEqual([['object', 1]])
})

it('keeps the lines of a table, through a word processor and back', async () => {
  const border = (...sides: string[]) =>
    sides.map((side) => `<w:${side} w:val="single" w:sz="6" w:color="auto"/>`).join('')
  const all = border('top', 'left', 'bottom', 'right', 'insideH', 'insideV')
  const cell = (text: string, own = '') =>
    `<w:tc><w:tcPr><w:tcBorders>${own}</w:tcBorders></w:tcPr>${line(run(text))}</w:tc>`
  const thick = '<w:bottom w:val="double" w:sz="18" w:color="C00000"/><w:right w:val="nil"/>'
  const { html } = await read(
    wordFile(
      `<w:tbl><w:tblPr><w:tblBorders>${all}</w:tblBorders></w:tblPr><w:tr>${cell('Sum')}${cell('48', thick)}</w:tr></w:tbl>`,
    ),
  )
  const usual = (...sides: string[]) => sides.map((side) => `border-${side}: 1px solid #000000`).join('; ')
  expect(html).toBe(
    `<section><table><tbody><tr><td style="${usual('top', 'right', 'bottom', 'left')}"><p>Sum</p></td>` +
      `<td style="${usual('top')}; border-bottom: 3px double #c00000; ${usual('left')}"><p>48</p></td></tr></tbody></table></section>`,
  )
  const settings = defaultPageSettings
  const again = await read(await writeDocx({ title: 'Sums', language: 'en', html, settings, pictures: new Map() }))
  expect(again.html.replaceAll(/ colwidth="\d+"|<p><\/p>(?=<\/section>)/g, '')).toBe(html)
})

it('keeps cells and rows in their places that a form has as its fields', async () => {
  const field = (inner: string) => `<w:sdt><w:sdtPr/><w:sdtContent>${inner}</w:sdtContent></w:sdt>`
  const cell = (text: string) => `<w:tc>${line(run(text))}</w:tc>`
  const row = (inner: string) => `<w:tr>${inner}</w:tr>`
  const first = row(`${cell('Bowl')}${field(cell('Blue'))}${cell('12')}`)
  const second = field(row(`${cell('Plate')}${cell('White')}${cell('24')}`))
  const { html } = await read(wordFile(`<w:tbl>${first}${second}</w:tbl>`))
  const page = new DOMParser().parseFromString(html, 'text/html')
  const rows = Array.from(page.querySelectorAll('tr'), ({ children }) =>
    Array.from(children, ({ textContent }) => textContent),
  )
  expect(rows).toEqual([
    ['Bowl', 'Blue', '12'],
    ['Plate', 'White', '24'],
  ])
})

it.each([
  [': The kiln', ': The kiln'],
  [' – 40 bowls', ': 40 bowls'],
  ['', ''],
])('a caption with a bold label and "%s" after its number says "%s" there', async (written, words) => {
  const bold = (inner: string) => `<w:r><w:rPr><w:b/></w:rPr>${inner}</w:r>`
  const number = `<w:fldSimple w:instr="SEQ Figure">${bold('<w:t>1</w:t>')}</w:fldSimple>`
  const text = bold('<w:t>Figure </w:t>') + number + (written && run(written))
  const { html } = await read(wordFile(line(text, '<w:pStyle w:val="Caption"/>')))
  const caption = new DOMParser().parseFromString(html, 'text/html').querySelector('p')
  expect([caption?.dataset.label, caption?.dataset.numberText, caption?.textContent]).toEqual(['Figure', '1', words])
})

it('puts a large first letter back before its word, as large as the others', async () => {
  const letter = '<w:r><w:rPr><w:b/><w:position w:val="-8"/><w:sz w:val="116"/></w:rPr><w:t>C</w:t></w:r>'
  const { html } = await read(
    wordFile(line(letter, '<w:framePr w:dropCap="drop" w:lines="3"/>') + line(run('lay comes from the river'))),
  )
  expect(html).toBe('<section><p><strong>C</strong>lay comes from the river</p></section>')
})

const oldFile = (name: string) =>
  new Blob([new Uint8Array([0xd0, 0xcf, 0x11, 0xe0, ...Array.from(name, (sign) => [sign.charCodeAt(0), 0]).flat()])])

it.each([
  ['old', oldFile('WordDocument')],
  ['locked', oldFile('EncryptedPackage')],
  ['damaged', new Blob(['PK nothing'])],
  ['damaged', new Blob([new Uint8Array(zipSync({ 'xl/workbook.xml': strToU8('<workbook/>') }))])],
])('tells a file that is %s', async (problem, file) => {
  expect(await readWordFile(file)).toBe(problem)
})
