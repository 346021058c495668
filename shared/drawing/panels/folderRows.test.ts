import { expect, it } from 'vitest'
import { folderRows } from './folderRows'

const folder = (name: string, more: object = {}) => ({ id: name, name, parent_id: null, sort_order: null, ...more })
const folders = [
  folder('Vases', { asset_class: 'image' }),
  folder('Fairs', { asset_class: 'text', item_count: 2, is_used: true }),
  folder('From before, with texts', { is_used: true }),
  folder('From before, empty'),
  folder('Cups'),
  folder('Blue', { parent_id: 'Cups', item_count: 1, is_used: true }),
]

it.each([
  ['image,logo', ['Vases', 'Fairs', 'From before, empty', 'Cups']],
  ['video', ['Fairs', 'From before, empty', 'Cups']],
  [undefined, ['Fairs', 'Cups']],
])('shows folders with something of %s in them, and those that wait for it', (madeFor, names) => {
  expect(folderRows(folders, undefined, madeFor).map(({ name }) => name)).toEqual(names)
})
