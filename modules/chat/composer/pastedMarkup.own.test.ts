import { expect, it } from 'vitest'
import { markedText } from './pastedMarkup'

it.each([
  ['<h2><b>Glaze</b></h2><p>Fire <b>slowly </b>to <i>cone 6</i></p>', '## Glaze\n\nFire **slowly** to _cone 6_'],
  [
    '<ul><li>Clay<ul><li>white</li></ul></li><li>Sand</li></ul><ol><li>Mix</li><li>Dry</li></ol>',
    '- Clay\n  - white\n- Sand\n\n1. Mix\n2. Dry',
  ],
  ['See <a href="https://a.example/x">the list</a>', 'See [the list](https://a.example/x)'],
  ['<a href="javascript:alert(1)">Press</a><script>alert(1)</script>', 'Press'],
  ['<blockquote><p>One</p><p>Two</p></blockquote><pre>a  b\nc</pre>', '> One\n>\n> Two\n\n```\na  b\nc\n```'],
])('writes pasted %s with the marks of a message', (html, text) => {
  expect(markedText(html)).toBe(text)
})
