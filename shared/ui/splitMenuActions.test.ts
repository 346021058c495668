import { expect, it } from 'vitest'
import { isItem, type MenuEntry } from './menuEntries'
import { splitMenuActions } from './splitMenuActions'

const menu: MenuEntry[] = [{ label: 'Rename' }, { label: 'Share' }, 'line', { label: 'Archive' }, { label: 'Delete' }]
const drawn = (entries: MenuEntry[]) => entries.map((entry) => (isItem(entry) ? entry.label : entry))

it.each([
  ['with room for all', 145, ['Rename', 'Share', 'line', 'Archive', 'Delete'], []],
  ['at the end of a group', 144, ['Rename', 'Share'], ['Archive', 'Delete']],
  ['within a first group that is too long', 100, ['Rename'], ['Share', 'line', 'Archive', 'Delete']],
  ['with room for nothing', 10, ['Rename'], ['Share', 'line', 'Archive', 'Delete']],
])('parts a menu %s', (_, room, visible, overflow) => {
  const { visibleActions, overflowActions } = splitMenuActions(menu, room)
  expect([drawn(visibleActions), drawn(overflowActions)]).toEqual([visible, overflow])
})
