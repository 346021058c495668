import { expect, it } from 'vitest'
import { suggestByWords } from './organizeTemplates'

const collections = [
  { id: 'labels', name: 'Labels', category: 'Print' },
  { id: 'fair', name: 'Spring fair', category: 'Fairs' },
]
const neighbours = [
  { category: 'Labels', name: 'Honey jar', tags: [], width: 100, height: 60 },
  { category: 'Spring fair', name: 'Booth poster', tags: [], width: 297, height: 420 },
]
const template = { id: 't', description: null, tags: [], type: 'design', width: 100, height: 60 }

it.each([
  ['Box label', 'labels', []],
  ['Poster for autumn', 'fair', ['Autumn']],
  ['Autumn', undefined, ['Autumn']],
])('puts "%s" where its words are found', (name, collection_id, tags) => {
  expect(suggestByWords({ ...template, name }, collections, neighbours, ['Autumn'])).toMatchObject({
    collection_id,
    tags,
  })
})

it('says nothing where nothing fits', () => {
  expect(suggestByWords({ ...template, name: 'Xyz' }, collections, neighbours, ['Autumn'])).toBeUndefined()
})
