import { expect, it } from 'vitest'
import { pictureWords } from './pictures'

it.each([
  ['IMG_205', ''],
  ['PXL_20261201_120000.jpg', ''],
  ['20261201_120000', ''],
  ['Cup on a table 2', 'Cup on a table 2'],
  ['altura-logo', 'altura-logo'],
])('describes a picture by its name only where that says something: %s', (name, words) => {
  expect(pictureWords(name)).toBe(words)
})
