import { expect, it } from 'vitest'
import type { LibraryFolder } from '~/modules/files/services/folders'
import { opennessOf } from './opennessOf'

const folder = (id: string, more: Partial<LibraryFolder> = {}): LibraryFolder => ({
  id,
  name: id,
  color: null,
  parent_id: null,
  is_personal: false,
  is_restricted: false,
  restrictions: null,
  user_id: null,
  ...more,
})
const folders = [
  folder('open', { restrictions: { visible_to_groups: [] } }),
  folder('board', { restrictions: { visible_to_groups: ['directors'] } }),
  folder('minutes', { parent_id: 'board' }),
  folder('mine', { is_personal: true }),
]

it.each([
  ['design', null, 2],
  ['document', null, 0],
  ['document', 'open', 2],
  ['design', 'minutes', 1],
  ['design', 'mine', 0],
] as const)('knows who sees a %s in the folder %s', (kind, place, openness) => {
  expect(opennessOf(folders, kind, place)).toBe(openness)
})
