import { expect, test } from 'vitest'
import { linkedText } from './linkedText'

const link = '<a href="https://lulwa.example/book?a=1&amp;b=2">https://lulwa.example/book?a=1&amp;b=2</a>'

test.each([
  ['See https://lulwa.example/book?a=1&b=2.', `See ${link}.`],
  ['Book <https://lulwa.example/book?a=1&b=2>', `Book &lt;${link}&gt;`],
  ['احجزوا هنا: https://lulwa.example/book?a=1&b=2، أو اتصلوا بنا', `احجزوا هنا: ${link}، أو اتصلوا بنا`],
  ['予約はこちら（https://lulwa.example/book?a=1&b=2）。', `予約はこちら（${link}）。`],
])('an address ends where its sentence goes on: %s', (text, html) => {
  expect(linkedText(text)).toBe(html)
})
