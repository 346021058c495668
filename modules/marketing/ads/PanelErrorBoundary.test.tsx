/*
 * Checks that a throwing panel leaves its neighbour standing, and that the retry draws the panel
 * anew, failing again as long as the cause remains.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { PanelErrorBoundary } from './PanelErrorBoundary'

it('keeps the other panels when one throws, and draws that one anew', async () => {
  // Keeps the expected errors out of the test output and records them for the check at the end.
  const log = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  // Read at each render, so the test can mend the panel between two retries.
  let isBroken = true
  const Results = () => {
    if (isBroken) throw new Error('No such day')
    return <p>80 clicks</p>
  }
  render(
    <>
      <PanelErrorBoundary name="Results">
        <Results />
      </PanelErrorBoundary>
      <PanelErrorBoundary>Budget</PanelErrorBoundary>
    </>,
  )
  expect(screen.getByRole('alert').textContent).toContain('Results Error')
  screen.getByText('Budget')
  const again = () => userEvent.click(screen.getByRole('button', { name: 'Try Again' }))
  await again()
  expect(screen.getByRole('alert').textContent).toContain('Results Error')
  isBroken = false
  await again()
  screen.getByText('80 clicks')
  expect(log).toHaveBeenCalledWith(
    '[PanelErrorBoundary] Error in Results:',
    expect.objectContaining({ message: 'No such day' }),
    expect.stringContaining('Results'),
  )
  log.mockRestore()
})
