import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useEditorKeys } from './useEditorKeys'

it('undoes in a field for numbers what the editor did before, and leaves words to their own field', () => {
  const undo = vi.fn()
  function Editor() {
    useEditorKeys([{ keys: '⌘Z', run: undo }])
    return (
      <>
        <input role="spinbutton" aria-label="Width" aria-valuenow={3} />
        <input aria-label="Name" />
      </>
    )
  }
  render(<Editor />)
  const press = (field: string) => fireEvent.keyDown(screen.getByLabelText(field), { key: 'z', ctrlKey: true })
  press('Name')
  expect(undo).not.toHaveBeenCalled()
  press('Width')
  expect(undo).toHaveBeenCalledOnce()
})
