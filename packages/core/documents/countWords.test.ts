import { expect, it } from 'vitest'
import { countWords } from './countWords'

it.each([
  ['', 0],
  ['<p>Cone&nbsp;6</p><p>matt</p>', 3],
  ['[{"text":"Pine, matt"},{"text":" three more words "},{"rows":[]}]', 5],
  ['{"content":[{"text":"one"}]}', 1],
  ['<p>陶器の工房 Halden</p>', 6],
  ['<p>สวัสดีครับ</p>', 2],
  ['{', 0],
])('counts the words of %s', (content, count) => {
  expect(countWords(content)).toBe(count)
})
