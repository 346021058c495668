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
  [true, null, 2],
  [false, null, 0],
  [false, 'open', 2],
  [true, 'minutes', 1],
  [true, 'mine', 0],
] as const)('knows who sees a project for the team: %s, in the folder %s', (is_for_team, folder_id, openness) => {
  expect(opennessOf(folders, { is_for_team, folder_id })).toBe(openness)
})
