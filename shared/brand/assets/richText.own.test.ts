import { expect, it } from 'vitest'
import { plainTextOf } from '~/packages/core/brand/savedText'
import { blocksOfHtml, richTextToHtml } from './richText'

it('writes a saved text as markup and reads it back, without links that run something', () => {
  const text = [
    {
      children: [
        { text: 'a<b', bold: true, italic: true },
        { text: ' and ' },
        { text: 'us', link: 'https://halden.example/?a="b"' },
      ],
    },
    { children: [{ text: '' }] },
  ]
  const html = richTextToHtml(text)
  expect(html).toContain('<p><em><strong>a&lt;b</strong></em> and <a href="https://halden.example/?a=&quot;b&quot;"')
  expect(html).toMatch(/<p><br><\/p>$/)
  expect(blocksOfHtml(html)).toEqual(text)
  expect(plainTextOf(text)).toBe('a<b and us\n')
  const script = [{ children: [{ text: 'here', link: 'javascript:alert(1)' }] }]
  expect(richTextToHtml(script)).toBe('<p>here</p>')
})
