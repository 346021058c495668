import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { ProgressModal } from './ProgressModal'

it.each([
  [0, null],
  [0.456, '46%'],
  [1, null],
])('shows a share of %d as %s, and stays until its owner closes it', (progress, text) => {
  render(<ProgressModal open label="Exporting film" progress={progress} />)
  fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' })
  expect(screen.getByRole('dialog', { name: 'Exporting film' })).toBeTruthy()
  expect(screen.queryByText(/%/)?.textContent ?? null).toBe(text)
})
