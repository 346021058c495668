import { expect, it } from 'vitest'
import { markupIn } from './writePart'

it.each([
  ['<section><h2>Mugs</h2></section>', '<section><h2>Mugs</h2></section>'],
  ['Here it is:\n```html\n<p>Mugs</p>\n```\nShall I add more? 1 < 2 > 0', '<p>Mugs</p>'],
  ['I cannot do that.', ''],
])('takes the markup out of %j', (answer, markup) => {
  expect(markupIn(answer)).toBe(markup)
})
