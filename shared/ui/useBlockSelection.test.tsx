import { act, fireEvent, render, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useBlockSelection } from './useBlockSelection'

const blocks = ['clay', 'glaze', 'kiln', 'shelf'].map((id) => ({ id }))
const keys = { shiftKey: false, ctrlKey: false, metaKey: false }
const [plain, ctrl, shift] = [keys, { ...keys, ctrlKey: true }, { ...keys, shiftKey: true }]

it.each<[string, [string, typeof keys][], string[]]>([
  [
    'one alone by a click',
    [
      ['clay', plain],
      ['kiln', plain],
    ],
    ['kiln'],
  ],
  [
    'one by one with Ctrl',
    [
      ['clay', ctrl],
      ['shelf', ctrl],
      ['clay', ctrl],
    ],
    ['shelf'],
  ],
  [
    'all up to here with Shift, upwards too',
    [
      ['shelf', plain],
      ['glaze', shift],
    ],
    ['shelf', 'glaze', 'kiln'],
  ],
  [
    'further spans from the same beginning',
    [
      ['glaze', plain],
      ['kiln', shift],
      ['clay', shift],
    ],
    ['glaze', 'kiln', 'clay'],
  ],
  ['one where Shift has no beginning', [['glaze', shift]], ['glaze']],
])('chooses %s', (_what, clicks, chosen) => {
  const { result } = renderHook(() => useBlockSelection({ blocks }))
  for (const [id, modifiers] of clicks) act(() => result.current.handleBlockSelect(id, modifiers))
  expect([...result.current.selectedBlockIds]).toEqual(chosen)
})

it('deletes several by one key, but neither a single one nor while somebody types', async () => {
  const onDeleteSelected = vi.fn()
  const { result, rerender } = renderHook((props) => useBlockSelection({ ...props, onDeleteSelected }), {
    initialProps: { blocks },
  })
  const { getByRole } = render(<input />)
  const press = (key: string, ctrlKey = false) =>
    act(async () => void fireEvent.keyDown(document.body, { key, ctrlKey }))
  act(() => result.current.handleBlockSelect('clay', plain))
  await press('Delete')
  await press('a', true)
  getByRole('textbox').focus()
  await press('Backspace')
  expect(onDeleteSelected).not.toHaveBeenCalled()
  getByRole('textbox').blur()
  await press('Backspace')
  expect(onDeleteSelected).toHaveBeenCalledExactlyOnceWith(['clay', 'glaze', 'kiln', 'shelf'])
  expect(result.current.selectionCount).toBe(0)

  await press('a', true)
  rerender({ blocks: blocks.slice(1) })
  expect(result.current.selectionCount).toBe(0)
})
