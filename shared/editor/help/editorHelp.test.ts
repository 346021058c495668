import { expect, it } from 'vitest'
import { findTools } from './editorHelp'

const tools = [
  { name: 'Text' },
  { name: 'Curve of a text', words: 'bend arc circle' },
  { name: 'Crop', words: 'picture cut' },
  { name: 'Pages' },
]

it.each([
  ['how do I bend text', ['Curve of a text', 'Text']],
  ['text', ['Text', 'Curve of a text']],
  ['Cropping pictures', ['Crop']],
  ['where did my colleague put the invoice of last week', []],
  ['how?', []],
])('finds the tools for "%s"', (question, names) => {
  expect(findTools(question, tools).map(({ name }) => name)).toEqual(names)
})
