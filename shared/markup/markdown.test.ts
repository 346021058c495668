import { createElement } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import { fillCompanyPlaceholders } from '~/packages/core/documents/fillCompanyPlaceholders'
import { inlineMarkdownToHtml } from './inlineMarkdownToHtml'
import { looksLikeMarkdown } from './looksLikeMarkdown'
import { MarkdownText } from './MarkdownText'

it.each([
  ['', ''],
  ['<b>1 & 2</b>', '&lt;b&gt;1 &amp; 2&lt;/b&gt;'],
  ['**Hot** and __dry__', '<strong>Hot</strong> and <strong>dry</strong>'],
  ['*soft* (_slow_), my_file_name', '<em>soft</em> (<em>slow</em>), my_file_name'],
  ['[kiln](javascript:alert(1))', '[kiln](javascript:alert(1))'],
  ['[kiln](javascript:run)', 'kiln'],
  ['[kiln](\u0001javascript:run)', 'kiln'],
  ['[kiln](/a_b)', '<a href="/a_b" target="_blank" rel="noopener noreferrer">kiln</a>'],
])('turns “%s” into markup', (text, html) => expect(inlineMarkdownToHtml(text)).toBe(html))

it.each([
  ['# Kiln', true],
  ['- one', true],
  ['1. one', true],
  ['- [x] done', true],
  ['a\n---\nb', true],
  ['One **bold** word', false],
  ['One **bold** word\nand a line', true],
  ['**Bold** and `code`', true],
  ['2 * 3 * 4 = 24', false],
  ['Plain\ntext', false],
])('knows whether “%s” is Markdown', (text, is) => expect(looksLikeMarkdown(text)).toBe(is))

it('puts in what is known of the company, and leaves other placeholders', () => {
  const text = '{{company.name}}, {{company.address}}, {{company.phone}}, {{customer.name}}, {{company.name}}'
  expect(fillCompanyPlaceholders(text, { companyName: 'Halden $& Co' }, 'Work')).toBe(
    'Halden $& Co, [Company Address], [Company Phone], {{customer.name}}, Halden $& Co',
  )
  expect(fillCompanyPlaceholders('{{company.name}}', {}, 'Work')).toBe('Work')
})

const drawn = (text: string) =>
  renderToStaticMarkup(createElement(MarkdownText, { text })).replace(/ class="[^"]*"/g, '')

it('draws items that follow each other as one list, and loads no pictures', () => {
  expect(drawn('1. one\n- two')).toBe('<div dir="auto"><ol start="1"><li>one</li><li>two</li></ol></div>')
  expect(drawn('###### small\n####### none')).toBe('<div dir="auto"><h6>small</h6><p>####### none</p></div>')
  expect(drawn('![x](https://a.example/x.png)')).not.toContain('<img')
})
