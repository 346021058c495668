import { expect, it } from 'vitest'
import { collectRootComponents, componentToHtml, stylesToCss } from './storedTemplate'

it('writes a saved page as markup, with its rules for the widths that they were made for', () => {
  const text = { type: 'textnode', content: 'Cups & <bowls>' }
  const picture = { type: 'image', attributes: { src: '/a.png', alt: null, width: 0 } }
  const heading = { tagName: 'H1', style: { color: 'red' }, components: [text] }
  const root = { type: 'wrapper', components: [heading, picture, { tagName: 'p', content: 'Open' }] }
  const narrow = { atRuleType: 'media', mediaText: '(max-width: 480px)' }
  const project = {
    pages: [{ frames: [{ component: root }] }],
    styles: [
      { selectors: ['card'], style: { padding: '4px' }, ...narrow },
      { selectors: [{ name: 'card' }], state: 'hover', style: { padding: '8px' } },
      { selectors: ['empty'], style: {} },
    ],
  }
  expect(collectRootComponents(project).map(componentToHtml)).toEqual([
    '<div><h1 style="color:red">Cups &amp; &lt;bowls&gt;</h1><img src="/a.png" width="0"><p>Open</p></div>',
  ])
  const css = stylesToCss(project).replaceAll(/\s/g, '')
  expect(css).toContain('.card:hover{padding:8px;}')
  expect(css).toContain('@media(max-width:480px){.card{padding:4px;}}')
  expect(css).not.toContain('empty')
})
