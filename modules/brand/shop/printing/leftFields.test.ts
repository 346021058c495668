import { expect, it } from 'vitest'
import type { TemplateField } from '~/modules/brand/services/templateFields/templateField'
import { leftFields } from './leftFields'

const field = (key: string, type: TemplateField['type'], defaultValue: string | null): TemplateField => ({
  key,
  label: key,
  group: 'body',
  type,
  required: false,
  defaultValue,
  elementIds: [key],
})
const text = (id: string, words: string) => ({ id, type: 'text' as const, text: words })

it('names what a customer left as it stood, on the pages that are printed', () => {
  const fields = [
    field('name', 'text', 'Your name'),
    field('address', 'text', 'Main Street 1'),
    field('title', 'text', 'Your title'),
    field('portrait', 'image', null),
    field('back', 'text', 'See you soon'),
    field('color', 'color', '#ffffff'),
  ]
  const front = [
    text('name', 'Kari'),
    text('address', 'Main Street 1'),
    text('title', 'Head of everything'),
    { id: 'portrait', type: 'clip-frame' as const },
    text('color', 'Plain'),
  ]
  const page = { name: 'Badge', width: 100, height: 100 }
  const pages = [
    { ...page, id: 'front', elements: front },
    { ...page, id: 'back', elements: [text('back', 'See you soon')] },
  ]
  // An emptied field left its words on the page.
  const values = { name: 'Kari', address: '', title: 'Head of everything' }
  const left = (chosen: number[]) =>
    leftFields({ fields, values, pages, chosen, tooLong: [{ pageId: 'front', element: front[2]! }] }).map(
      ({ field: { key }, kind }) => `${key}: ${kind}`,
    )
  expect(left([0])).toEqual(['address: words', 'title: room', 'portrait: picture'])
  expect(left([1])).toEqual(['back: words'])
})
