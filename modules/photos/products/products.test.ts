import { expect, it } from 'vitest'
import { buildMockupPrompt, extractGeneratedImageUrl } from './mockupPrompt'

it('asks for a picture in the words of photographers', () => {
  const tote = { prompt: 'a canvas tote bag' }
  expect(buildMockupPrompt(tote, 'studio', ' Autumn glazes ')).toMatch(
    /^Professional product mockup photography, a canvas tote bag, featuring "Autumn glazes" design, clean studio/,
  )
  expect(buildMockupPrompt(tote, 'minimal', '  ')).toContain(', with professional branded design, plain light')
})

it.each([
  [{ image_url: 'b', url: 'a' }, 'a'],
  [{ url: 3, data: [{ image_url: 'c' }], result: { url: 'd' } }, 'c'],
  [{ result: { image_url: 'd' } }, 'd'],
  [{ data: [] }, undefined],
  ['a', undefined],
])('finds the picture in %j', (answer, url) => expect(extractGeneratedImageUrl(answer)).toBe(url))
