import { expect, it } from 'vitest'
import { acceptFiles } from './acceptedFiles'

const file = (name: string, type: string, size = 10) => new File([new Uint8Array(size)], name, { type })

it('takes what fits and says why the rest does not', () => {
  const csv = file('Prices.CSV', 'application/vnd.ms-excel')
  const photo = file('shelf.jpg', 'image/jpeg')
  const files = [csv, photo, file('film.mov', 'video/quicktime'), file('wall.png', 'image/png', 2000)]
  expect(acceptFiles(files, { accept: '.csv, image/*', multiple: true, maxBytes: 1000 })).toEqual({
    accepted: [csv, photo],
    refused: [
      { name: 'film.mov', reason: 'kind' },
      { name: 'wall.png', reason: 'size' },
    ],
  })
  expect(acceptFiles([csv, photo], {}).refused).toEqual([{ name: 'shelf.jpg', reason: 'count' }])
})
