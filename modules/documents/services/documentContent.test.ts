import { expect, it } from 'vitest'
import { type DocumentBlock, documentContentToHtml, renderMarkedText, type TextMark } from './documentContent'
import { defaultPageSettings, fitMargins, normalizePageSettings } from '~/shared/writing/document/pageSettings'

it.each<[TextMark[], string]>([
  [[], 'a&lt;b'],
  [
    [{ type: 'bold' }, { type: 'link', href: 'https://halden.example/?a="b"' }],
    '<a href="https://halden.example/?a=&quot;b&quot;"><strong>a&lt;b</strong></a>',
  ],
  [[{ type: 'link', href: 'javascript:alert(1)' }], 'a&lt;b'],
  [[{ type: 'highlight' }, { type: 'suggestion' }], '<mark>a&lt;b</mark>'],
  [[{ type: 'textStyle', color: 'red"' }], '<span style="color:red&quot;">a&lt;b</span>'],
  [
    [{ type: 'textStyle', fontSize: 12, fontFamily: 'Golos' }],
    '<span style="font-size:12pt;font-family:Golos">a&lt;b</span>',
  ],
  [[{ type: 'textStyle' }], 'a&lt;b'],
])('writes text with the marks %j', (marks, html) => {
  expect(renderMarkedText('a<b', marks)).toBe(html)
})

const blocks: DocumentBlock[] = [
  { type: 'heading', level: 2, text: 'Glazes' },
  {
    type: 'paragraph',
    content: [{ text: 'Cone ' }, { text: '6', marks: [{ type: 'textStyle', attrs: { color: 'red' } }] }],
  },
  { type: 'bulletList', items: [{ text: 'Pine', children: [{ text: 'matt' }] }] },
  {
    type: 'table',
    rows: [{ cells: [{ text: 'Ash', header: true }, { content: [{ type: 'paragraph', text: '12 %' }] }] }],
  },
]

it.each([
  [undefined, '', ''],
  [' <p>5 &lt; 6&nbsp;&amp;lt;</p>', '<p>5 &lt; 6&nbsp;&amp;lt;</p>', '5 < 6 <'],
  ['<ul><li>Pine</li><li>Ember</li></ul>', '<ul><li>Pine</li><li>Ember</li></ul>', 'Pine\nEmber'],
  ['clay & fire', '<p>clay &amp; fire</p>', 'clay & fire'],
  ['2026', '<p>2026</p>', '2026'],
  ['{"type":"doc"}', '', ''],
  [
    JSON.stringify(blocks),
    '<h2>Glazes</h2><p>Cone <span style="color:red">6</span></p><ul><li>Pine<ul><li>matt</li></ul></li></ul>' +
      '<table><tr><th>Ash</th><td><p>12 %</p></td></tr></table>',
    'Glazes\nCone 6\n- Pine\n  - matt\nAsh\t12 %',
  ],
])('reads a document stored as %s', (content, html, plainText) => {
  expect(documentContentToHtml(content)).toEqual({ html, plainText })
})

it('completes the settings of a page', () => {
  const stored = { marginTop: '2', columns: 0, size: null, orientation: 'landscape', showPageNumbers: true }
  const completed = { marginTop: 1, columns: 0, size: 'letter', orientation: 'landscape', showPageNumbers: true }
  expect(normalizePageSettings(stored)).toMatchObject(completed)
})

it('leaves room for the text when the paper is turned', () => {
  const lying = { ...defaultPageSettings, orientation: 'landscape', marginLeft: 9 }
  expect(fitMargins(lying)).toEqual(lying)
  expect(fitMargins({ ...lying, orientation: 'portrait' })).toMatchObject({ marginLeft: 6.75, marginRight: 0.75 })
})
