import { expect, it } from 'vitest'
import { fileNameOf } from './fileNameOf'

it.each([
  ['Gala : ce qu’il a apporté', 'Gala ce qu’il a apporté'],
  ['1/2: "Menu"', '1 2 Menu'],
  [' ?? ', 'Document'],
])('%s becomes the name of a file', (name, file) => {
  expect(fileNameOf(name, 'Document')).toBe(file)
})
