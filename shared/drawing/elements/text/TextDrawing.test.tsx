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
  expect(markup).toMatch(/color: red position: fixed; font-family/)
  expect(markup).not.toMatch(/; (position|top)/)
})
