import { expect, it } from 'vitest'
import { parseFoundItems } from './foundItems'

const fields = ['name', 'price']
const name = { value: 'Ida', source: 'Ida, potter' }

it.each([
  ['{"items":[{"name":{"value":"Ida","source":"Ida, potter"}}]}', [{ name }]],
  ['```json\n{"items":[{"name":{"value":" Ida ","source":"Ida, potter"},"password":{"value":"x"}}]}\n```', [{ name }]],
  [
    '{"items":[{"price":{"value":12.5}},{"name":{"value":""}},{"name":null},7]}',
    [{ price: { value: '12.5', source: '' } }],
  ],
  ['{"items":[]}', []],
])('takes out of %s only what was asked for', (reply, items) => expect(parseFoundItems(reply, fields)).toEqual(items))

it.each(['I cannot read this.', '{"name":"Ida"}', '[]'])('refuses %s', (reply) => {
  expect(() => parseFoundItems(reply, fields)).toThrow(SyntaxError)
})
