import { expect, it } from 'vitest'
import { buildSearchQuery, readSearchQuery, wordsOf } from './searchQuery'

it('reads its own text again, and leaves what only looks like a filter', () => {
  const filters = {
    authorName: 'Aiko Maeda',
    channelName: 'kiln-room',
    dateFrom: '2026-05-01',
    hasFile: true,
    isPinned: true,
  }
  const query = buildSearchQuery({ textQuery: ' price ', filters })
  expect(query).toBe('price from:"Aiko Maeda" in:"kiln-room" after:2026-05-01 has:file is:pinned')
  expect(readSearchQuery(query)).toEqual({ textQuery: 'price', filters })
  expect(readSearchQuery('From:jonas in:#photos https://in:x after:may price')).toEqual({
    textQuery: 'https://in:x after:may price',
    filters: { authorName: 'jonas', channelName: 'photos' },
  })
  expect(wordsOf('"second kiln" free')).toEqual(['second kiln', 'free'])
})
