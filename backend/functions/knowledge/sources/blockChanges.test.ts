import { expect, it } from 'vitest'
import { inFewerBlocks } from './blockChanges'

it('keeps all words of a page that has a hundred thousand lines', () => {
  const lines = Array.from({ length: 100_000 }, (_, index) => `Line ${index}`)
  const blocks = inFewerBlocks(lines.map((text) => ({ block_type: 'paragraph', content: { text } })))
  expect(blocks.length).toBeLessThan(5000)
  expect(blocks.flatMap(({ content }) => content.text?.split('\n'))).toEqual(lines)
})
