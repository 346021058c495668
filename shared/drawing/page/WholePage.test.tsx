import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import type { DesignPage } from './designPage'
import { type PageNumber, WholePage } from './WholePage'

const blank: DesignPage = { id: 'p', name: 'Prices', width: 1920, height: 1080, elements: [] }
const third: PageNumber = { slideIndex: 2, slideCount: 12 }

it.each<[string, Partial<DesignPage>, PageNumber | undefined, string]>([
  ['its place among the others', { showSlideNumber: true }, third, '3 / 12'],
  ['no number where it stands alone', { showSlideNumber: true, footerText: 'Oslo' }, undefined, 'Oslo'],
  ['nothing of a header without words', { headerFontSize: 40, headerColor: '#ff0000' }, third, ''],
])('a page says %s', (_name, strips, number, words) => {
  const { container } = render(<WholePage page={{ ...blank, ...strips }} number={number} />)
  expect(container.textContent).toBe(words)
})
