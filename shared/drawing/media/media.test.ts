import { expect, it } from 'vitest'
import { collectPageStorageKeys, type MediaElement } from './elementStorageKeys'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'

it.each([
  ['Kiln, Ålesund (2).PNG', /^maya\/Kiln-Alesund-2-[\da-f]{8}\.png$/],
  ['釉薬.jpeg', /^maya\/file-[\da-f]{8}\.jpeg$/],
  ['../../secret', /^maya\/secret-[\da-f]{8}$/],
])('stores "%s" under a name that storage takes', (name, key) => {
  expect(userAssetStorageKey('maya', name)).toMatch(key)
  expect(userAssetStorageKey('maya', name)).not.toBe(userAssetStorageKey('maya', name))
})

it('asks for each file of a page once', () => {
  const row = (...keys: string[]) => keys.map((imageStorageKey) => ({ imageStorageKey }))
  const elements: MediaElement[] = [
    { id: '1', type: 'image', imageStorageKey: 'a' },
    { id: '2', type: 'video', videoStorageKey: 'b', thumbnailStorageKey: 'a', imageStorageKey: '' },
    { id: '3', type: 'table', tableConfig: { cells: [row('c', 'd'), row('b')] } },
  ]
  const background = { id: 'g', imageStorageKey: 'ground' }
  const page = { id: 'p', name: 'P', width: 1, height: 1, background, elements }
  expect(collectPageStorageKeys([page, page])).toEqual(['ground', 'a', 'b', 'c', 'd'])
})
