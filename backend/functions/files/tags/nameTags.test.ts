/*
 * Checks which words of file names `nameTags` offers, and to which files.
 */
import { expect, it } from 'vitest'
import { nameTags } from './nameTags'

it('offers words that names share, and those of the workspace, to the files that lack them', () => {
  // The last two give no words, as `img` is ignored and digits only separate. File 1 has cobalt
  // already, but still counts as sharing it.
  const files = [
    { id: '1', name: 'Cobalt bottle.jpg', tags: ['cobalt'] },
    { id: '2', name: 'cobalt_plate-02.png', tags: [] },
    { id: '3', name: 'Fair wall, cobalt copy', tags: [] },
    { id: '4', name: 'IMG_2041.jpg', tags: [] },
    { id: '5', name: 'IMG_2042.jpg', tags: [] },
  ]
  const offered = nameTags(files, ['Fair']).map(({ name, assetIds }) => [name, assetIds])
  expect(offered).toEqual([
    ['cobalt', ['2', '3']],
    ['Fair', ['3']],
  ])
})
