import type { Editor } from '@tiptap/core'
import { afterEach, expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { checkAccessibility } from './accessibility'

let editor: Editor
afterEach(() => editor.destroy())

const picture = (alt: string) => `<p><img src="/kiln.png" alt="${alt}"></p>`
const long = (count: number) => `<p>${'a'.repeat(count)}</p>`

it.each([
  ['headings that leave out a level', '<h2>A</h2><h4>B</h4><h1>C</h1><h3>D</h3>', ['H2 to H4', 'H1 to H3']],
  ['a text that begins deep', '<h3>A</h3><h4>B</h4>', []],
  [
    'pictures before long paragraphs',
    long(501) + long(500) + picture('') + picture('A kiln') + picture(''),
    ['Image missing', 'Image missing', 'Very long'],
  ],
])('finds %s', (_, text, expected) => {
  editor = openText(text)
  const found = checkAccessibility(editor.state.doc).map((issue) => issue.text)
  expect(found).toEqual(expected.map((words) => expect.stringContaining(words)))
})
