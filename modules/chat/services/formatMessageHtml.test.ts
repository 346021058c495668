import { expect, it } from 'vitest'
import { formatMessageHtml } from './formatMessageHtml'

it.each([
  ['## Glaze\nFire **slowly** <b>', '<h2>Glaze</h2><p>Fire <strong>slowly</strong> &lt;b&gt;</p>'],
  ['- a\n    - b\n  - c\n1. d', '<ul><li>a<ul><li>b</li><li>c</li></ul></li><li>d</li></ul>'],
  [
    '1. Prepare\n  - Clay\n  - Water\n2. Fire\n---',
    '<ol><li>Prepare<ul><li>Clay</li><li>Water</li></ul></li><li>Fire</li></ol><hr>',
  ],
  ['[Deal](/deals/7)', '<p><a href="https://zorvex.example/deals/7">Deal</a></p>'],
  ['```js\n1 < 2\n```', '<pre><code>1 &lt; 2</code></pre>'],
  ['[x](https://a.example/?q="><script>)', '<p><a href="https://a.example/?q=&quot;&gt;&lt;script&gt;">x</a></p>'],
])('writes %j as markup', (content, html) => {
  expect(formatMessageHtml(content, 'https://zorvex.example')).toBe(html)
})
