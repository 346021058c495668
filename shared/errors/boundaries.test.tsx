import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { WidgetErrorBoundary } from './WidgetErrorBoundary'

it('puts a retry in place of a broken card and leaves the others alone', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  let isBroken = true
  const Deals = () => {
    if (isBroken) throw new Error('Kiln is cold')
    return <p>42 deals</p>
  }
  render(
    <>
      <WidgetErrorBoundary name="Deals">
        <Deals />
      </WidgetErrorBoundary>
      <p>7 tasks</p>
    </>,
  )
  expect(screen.getByRole('alert').textContent).toContain('Deals failed to load')
  expect(screen.getByText('7 tasks')).toBeTruthy()
  isBroken = false
  await userEvent.click(screen.getByRole('button', { name: 'Retry' }))
  expect(screen.getByText('42 deals')).toBeTruthy()
})
