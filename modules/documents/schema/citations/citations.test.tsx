import { afterEach, expect, it } from 'vitest'
import type { Editor } from '@tiptap/core'
import { openText } from '~/modules/documents/body/openText'
import { finderOf } from '~/modules/documents/schema/findNodes'
import { formatBibliographyAuthors, formatInTextAuthors, parseCitationAuthors } from './authors'
import { bibliographyToBlocks, formatBibliographyEntry } from './bibliography'
import { formatCitationLabel, generateCitationTag } from './citationLabel'
import { refreshCitations } from './refreshCitations'
import { type CitationStyle, readSource } from './sources'

let editor: Editor | undefined
afterEach(() => editor?.destroy())

const kell = readSource({ tag: 'Kel20', author: 'Kell, Ana B.', title: 'Slow kilns', year: '2020', publisher: 'Ovn' })
const many = (count: number) => Array.from({ length: count }, (_, index) => `N${index + 1}, A`).join('; ')

it('reads names in both orders, and drops empty ones', () => {
  const ana = { last: 'Kell', first: 'Ana', middle: 'B.' }
  expect(parseCitationAuthors('; Kell, Ana B.;Ana B. Kell; Moss ;')).toEqual([
    ana,
    ana,
    { last: 'Moss', first: '', middle: '' },
  ])
})

it.each([
  ['apa', 'Ana B. Kell; Moss, Ben', 'Kell, A. B., & Moss, B.', 'Kell & Moss'],
  ['harvard', 'Ana B. Kell; Moss, Ben; Lee', 'Kell, A.B., Moss, B. and Lee', 'Kell, Moss and Lee'],
  ['mla', 'Kell, Ana; Moss, Ben', 'Kell, Ana, and Ben Moss', 'Kell and Moss'],
  ['mla', 'Kell, Ana; Moss, Ben; Lee', 'Kell, Ana, et al.', 'Kell et al.'],
  ['chicago', 'Kell, Ana; Moss, Ben; Lee', 'Kell, Ana, Ben Moss, and Lee', 'Kell, Moss, and Lee'],
  ['ieee', 'Kell, Jean-Paul; Moss, Ben', 'J.-P. Kell and B. Moss', 'Kell and Moss'],
  ['iso690', 'Kell, Ana; Moss, Ben', 'KELL, Ana and MOSS, Ben', 'Kell and Moss'],
])('names people in %s: %s', (style, text, listed, inText) => {
  const names = parseCitationAuthors(text)
  expect([formatBibliographyAuthors(names, style), formatInTextAuthors(names, style)]).toEqual([listed, inText])
})

it('lists twenty people in APA, and of more the first and the last', () => {
  expect(formatBibliographyAuthors(parseCitationAuthors(many(20)), 'apa')).toMatch(/N19, A\., & N20, A\.$/)
  expect(formatBibliographyAuthors(parseCitationAuthors(many(21)), 'apa')).toMatch(/N19, A\., \. \. \. N21, A\.$/)
})

it.each([
  ['apa', { pages: '12-14' }, '(Kell, 2020, pp. 12–14)'],
  ['apa', { suppressAuthor: true, prefix: 'see' }, 'see (2020)'],
  ['apa', { suppressAuthor: true, suppressYear: true, prefix: 'see', suffix: 'too' }, 'see too'],
  ['mla', { pages: '12' }, '(Kell 12)'],
  ['chicago', { pages: '12' }, '(Kell 2020, 12)'],
  ['ieee', { number: 3, pages: '12' }, '[3, p. 12]'],
  ['iso690Numeric', {}, '(1)'],
])('cites in %s with %j as %s', (style, options, label) => {
  expect(formatCitationLabel(kell, style, options)).toBe(label)
})

it('cites a source without its author by its title, and one that is only a name by that', () => {
  expect(formatCitationLabel({ ...kell, author: '' }, 'apa')).toBe('(Slow kilns, 2020)')
  expect(formatCitationLabel({ ...kell, placeholder: true }, 'ieee')).toBe('(Kel20)')
})

it.each([
  [{ author: "O'Dara", year: '2021' }, [], 'ODa21'],
  [{ author: "O'Dara", year: '2021' }, ['ODa21', 'ODa21a'], 'ODa21b'],
  [{ year: '1999' }, [], 'Src99'],
])('names the source %j', (source, taken, tag) => {
  expect(generateCitationTag(source, taken)).toBe(tag)
})

it('lets no markup of a source into the bibliography', () => {
  const entry = formatBibliographyEntry({ ...kell, title: '<img src=x onerror=alert(1)>' }, 'apa')
  expect(entry).toBe('Kell, A. B. (2020). <em>&lt;img src=x onerror=alert(1)&gt;</em>. Ovn.')
})

it('writes every citation and the bibliography anew for another style, and keeps both without sources', () => {
  const cite = (tag: string) => `<span data-type="citation" data-tag="${tag}"></span>`
  const text = `<p>${cite('Moss')}${cite('Kel20')}${cite('gone')}</p><p></p><div data-type="bibliography"></div>`
  editor = openText(text, { element: document.createElement('div') })
  const { view, schema } = editor
  const sources = [kell, readSource({ tag: 'Moss', author: 'Ben Moss', title: 'Ash', year: '1999' })]
  const refresh = (style: CitationStyle, known = sources) => {
    const { tr } = view.state
    const isChanged = refreshCitations(tr, { sources: known, style })
    view.dispatch(tr)
    const [bibliography] = finderOf('bibliography')(view.state.doc)
    const lines = bibliography ? bibliographyToBlocks(bibliography.node, schema) : []
    return [isChanged, view.state.doc.firstChild?.firstChild?.textBetween(0, 3, '', (node) => node.attrs.label)].concat(
      lines.map((line) => line.textContent),
    )
  }
  const apa = ['(Moss, 1999)(Kell, 2020)', 'Kell, A. B. (2020). Slow kilns. Ovn.', 'Moss, B. (1999). Ash.']
  const ieee = ['[1][2]', '[1] B. Moss, Ash. 1999.', '[2] A. B. Kell, Slow kilns. Ovn, 2020.']
  expect(refresh('apa')).toEqual([true, ...apa])
  expect(refresh('apa')).toEqual([false, ...apa])
  expect(refresh('ieee')).toEqual([true, ...ieee])
  expect(refresh('ieee', [])).toEqual([false, ...ieee])
})
