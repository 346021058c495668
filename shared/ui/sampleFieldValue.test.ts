import { expect, it } from 'vitest'
import { sampleFieldValue } from './sampleFieldValue'

it.each([
  ['text', 'a', 'First name', 'Jane'],
  ['text', 'work_email', 'Where we write', 'jane.doe@company.example'],
  ['number', 'a', 'Phone', '+1 555 555 0142'],
  ['checkbox', 'email', 'Email me', true],
  ['textarea', 'a', 'Company', 'Acme Inc'],
  ['text', 'a', 'Colour', 'Sample value'],
])('fills a %s field "%s" named "%s" with %s', (type, key, label, value) => {
  expect(sampleFieldValue({ type, key, label })).toBe(value)
})
