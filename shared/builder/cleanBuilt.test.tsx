import { expect, it } from 'vitest'
import { cleanComponent } from './cleanBuilt'

const film = 'https://www.youtube.com/embed/abc123'

it('takes what would run out of the stored parts of a page, and nothing else', () => {
  const link = { type: 'link', tagName: 'a', attributes: { href: '/shop', id: 'x' } }
  const picture = { type: 'image', attributes: { src: 'data:image/svg+xml,a' } }
  const frame = { type: 'iframe', tagName: 'iframe', attributes: { src: film } }
  const stored = {
    type: 'wrapper',
    script: 'run()',
    attributes: { onload: 'run()' },
    components: [
      link,
      picture,
      frame,
      { tagName: 'script', content: 'run()' },
      { type: 'iframe', attributes: { src: 'https://elsewhere.example' } },
      { tagName: 'a', attributes: { href: ' java\nscript:run()' } },
      { type: 'textnode', content: 'a < b' },
    ],
  }
  expect(cleanComponent(stored)).toEqual({
    type: 'wrapper',
    attributes: {},
    components: [link, picture, frame, { tagName: 'a', attributes: {} }, { type: 'textnode', content: 'a < b' }],
  })
})
