/*
 * Renders texts and builds their markup to pin three things: written angle brackets stay visible
 * characters, a style value cannot open a second declaration, and list markers follow the side of
 * the alignment.
 */
import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { runsToHtml } from './runsToHtml'
import { TextDrawing } from './TextDrawing'

it('shows signs of markup in a highlighted text as they were written', () => {
  const text = '<b>Pine</b> <img src="/x" onerror="alert(1)">'
  const { container } = render(<TextDrawing element={{ id: 'text', type: 'text', text, textBackgroundColor: 'red' }} />)
  expect(container.textContent).toBe(text)
  expect(container.querySelector('img, b')).toBeNull()
})

it('lets no value of a run begin another rule', () => {
  const markup = runsToHtml([{ text: 'Glaze', fill: 'red; position: fixed', fontFamily: 'Lora; top: 0' }])
  // Without its semicolon, the rest stays part of the value of `color`.
  expect(markup).toMatch(/color: red position: fixed; font-family/)
  expect(markup).not.toMatch(/; (position|top)/)
})

it('has the signs of a list where its lines begin, at the side at which these lie', () => {
  const text = 'طين أحمر\nRed clay'
  const sidesOf = (textAlign: 'left' | 'right') => {
    const element = { id: 'list', type: 'text', text, textAlign, listType: 'bullet' } as const
    const { container } = render(<TextDrawing element={element} />)
    return Array.from(container.querySelectorAll('[data-list-marker]'), (sign) => sign.parentElement?.style.direction)
  }
  // The alignment decides, not the script alone: set left, Arabic first words leave `direction`
  // unset; set right, they turn every row, the English one too.
  expect([sidesOf('left'), sidesOf('right')]).toEqual([
    ['', ''],
    ['rtl', 'rtl'],
  ])
})
