/*
 * Checks by a table which tags `plainProposal` draws from a name and from neighbours.
 */
import { expect, it } from 'vitest'
import { plainProposal } from './organized'

const file = (id: string, name: string, tags: string[] = []) => ({ id, name, tags, title: null, folder_id: null })

// In the last row Fair counts 2 and wall 1; the bar is max(2, 2/3) = 2, so wall stays out.
it.each([
  ['a word of the workspace', file('1', 'Cobalt bottle.jpg'), [], ['Cobalt'], ['Cobalt']],
  ['nothing that it has', file('1', 'Cobalt bottle.jpg', ['cobalt']), [], ['Cobalt'], []],
  [
    'what its neighbours have',
    file('1', 'IMG_2041.jpg'),
    [file('2', 'a', ['Fair']), file('3', 'b', ['Fair', 'wall'])],
    [],
    ['Fair'],
  ],
])('offers %s', (_, one, neighbours, known, tags) => {
  expect(plainProposal(one, neighbours, known)).toEqual({ tags })
})
