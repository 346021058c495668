import { expect, it } from 'vitest'
import { isDesigned } from './businessTemplate'
import { endsAroundRows, plainTextOf } from './plainText'
import { previewLines } from './previewLines'
import { readTextTemplate } from './textTemplate'

const tight = { preset: 'tight', atoms: { font: false, size: false, color: false } }

it.each([
  ['text alone, whatever else is there', { content: '<p>A</p>', html: '<p>B</p>' }, { html: '<p>A</p>', name: '' }],
  [
    'an object with its rules',
    { parsed_data: { html: '<p>A</p>', restrictions: { preset: 'tight' } }, title_en: 'Letter' },
    { html: '<p>A</p>', name: 'Letter', restrictions: tight },
  ],
  [
    'nothing',
    { restrictions: { preset: 'strict' } },
    { html: '', restrictions: { preset: 'unrestricted', atoms: {} } },
  ],
])('reads a template that is answered as %s', (_, answer, expected) => {
  expect(readTextTemplate(answer)).toMatchObject(expected)
})

it('draws a template of its lines', () => {
  const html = '<h1>News</h1><p>One<br>Two</p><p></p><ol><li><p>First</p></li></ol><ul><li><p>Dot</p></li></ul><p></p>'
  expect(previewLines(html).map(({ kind, text }) => `${kind} ${text}`.trim())).toEqual([
    'title News',
    'text One',
    'text Two',
    'gap',
    'text 1. First',
    'bullet Dot',
  ])
})

it.each([
  ['a text', '<h1>Dear {{client_name}}</h1><p>Thanks</p>', {}, false],
  [
    'what this editor writes',
    '<p class="doc-caption" data-type="caption">1</p><div data-type="text-box"><div class="aw-textbox-body">a</div></div>',
    {},
    false,
  ],
  ['blocks with a style sheet', '<style>p{color:red}</style><p>a</p>', {}, true],
  ['a layout', '<div class="totals">a</div>', {}, true],
  ['blocks of the visual editor', '<p>a</p>', { gjsProject: { pages: [] } }, true],
])('tells %s from what was designed elsewhere', (_, html_content, json_content, expected) => {
  expect(isDesigned({ html_content, json_content })).toBe(expected)
})

it('keeps the words of a designed template, and its repeated rows', () => {
  const row = '{{#items}}<tr><td><div>{{name}}</div></td><td>{{total}}</td></tr>{{/items}}'
  const html = `<style>p{}</style><div class="a"><header><div>Offer</div><div>No. <b>1</b></div></header><section><table><tbody>${row}</tbody></table></section><footer>Bye</footer></div>`
  const text = plainTextOf(html)
  const cells = '<td><p>{{#items}}{{name}}</p></td><td><p>{{total}}{{/items}}</p></td>'
  expect(text).toBe(`<p>Offer</p><p>No. <b>1</b></p><table><tbody><tr>${cells}</tr></tbody></table><p>Bye</p>`)
  expect(endsAroundRows(text)).toContain(
    '{{#items}}<tr><td><p>{{name}}</p></td><td><p>{{total}}</p></td></tr>{{/items}}',
  )
})
