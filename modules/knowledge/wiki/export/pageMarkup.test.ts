import { expect, it } from 'vitest'
import { pageToMarkup } from './pageMarkup'
import type { PageBlock } from './pageText'

const block = (block_type: string, text: string, more: object = {}, children: PageBlock[] = []): PageBlock => ({
  block_type,
  content: { text, ...more },
  children,
})

it('writes a page with its lists, tables and formats, in which a named place stays whole', () => {
  const html = pageToMarkup([
    block('heading1', 'Kilns & <safety>'),
    block('paragraph', 'I, {{client_name}}, agree', {
      marks: [
        { from: 0, to: 9, kind: 'bold' },
        { from: 20, to: 25, kind: 'link', link: 'https://kiln.example/?a="b"' },
      ],
    }),
    block('numbered_list', 'Close the gas', {}, [block('bullet_list', 'Slowly')]),
    block('numbered_list', 'Wait'),
    block('checklist', 'Gloves', { checked: true }),
    block('checklist', 'Apron'),
    block('table', '', { headers: ['Who'], rows: [['{{who}}']] }),
    block('picture', ''),
    block('divider', ''),
  ])
  expect(html).toBe(
    '<h1>Kilns &amp; &lt;safety&gt;</h1>' +
      '<p><strong>I, </strong><strong>{{client_name}}</strong>, <a href="https://kiln.example/?a=&quot;b&quot;">agree</a></p>' +
      '<ol><li>Close the gas<ul><li>Slowly</li></ul></li><li>Wait</li></ol>' +
      '<ul><li data-checked="true">Gloves</li><li data-checked="false">Apron</li></ul>' +
      '<table><tr><th>Who</th></tr><tr><td>{{who}}</td></tr></table><hr>',
  )
})
