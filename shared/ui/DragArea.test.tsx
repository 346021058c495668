import { useSortable } from '@dnd-kit/react/sortable'
import { render, screen, waitFor } from '@testing-library/react'
import { expect, it } from 'vitest'
import { DragArea } from './DragArea'

function Handle() {
  const { ref } = useSortable({ id: 'e0dae88a', index: 0 })
  return (
    <button type="button" ref={ref}>
      Cup
    </button>
  )
}

it("describes what can be moved in the application's own words", async () => {
  render(
    <DragArea>
      <Handle />
    </DragArea>,
  )
  const handle = screen.getByRole('button', { name: 'Cup' })
  await waitFor(() => expect(handle.getAttribute('aria-describedby')).toBeTruthy())
  expect(handle.getAttribute('aria-roledescription')).toBe('movable')
  expect(document.getElementById(handle.getAttribute('aria-describedby')!)?.textContent).toMatch(/^Press the space bar/)
})
