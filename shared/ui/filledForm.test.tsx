import { expect, it } from 'vitest'
import { hasTypedText } from './filledForm'

it.each([
  ['<input value="Bowls">', true],
  ['<input value=" "><input type="checkbox" value="on">', false],
  ['<div data-saved="true"><input value="Bowls"></div><input>', false],
])('tells by %s whether a text waits to be sent: %s', (fields, isWaiting) => {
  const form = document.createElement('form')
  form.innerHTML = fields
  expect(hasTypedText(form)).toBe(isWaiting)
})
