import { expect, it } from 'vitest'
import { placesInScope } from './useMicroAppTemplateScope'

const [category, collection] = [crypto.randomUUID(), crypto.randomUUID()]

it.each([
  ['its categories', { category_ids: [category] }, [collection], [category]],
  ['its collections where it names no category', { category_ids: [] }, [collection], [collection]],
  ['only what can be asked for', { category_ids: ['posters', 7] }, ['autumn', collection], [collection]],
  ['everything where it names nothing', {}, [], []],
])('limits a phone application to %s', (_, scope, collection_id_allowlist, places) => {
  expect(placesInScope({ scope, collection_id_allowlist, templates_disabled: false })).toEqual(places)
})
