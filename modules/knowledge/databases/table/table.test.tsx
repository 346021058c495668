import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Property } from '~/modules/knowledge/databases/databases'
import { ColumnResizeHandle } from './ColumnHeader'
import { GroupHeaderRow } from './GroupHeaderRow'
import { groupKey, linesOf } from './shownGroups'

it('keeps a column between its narrowest and its widest, however far it is pulled', () => {
  const onResize = vi.fn()
  render(
    <ColumnResizeHandle columnId="cone" width={0} onResize={onResize} onResizeEnd={vi.fn()} onDoubleClick={vi.fn()} />,
  )
  const edge = screen.getByRole('separator')
  edge.setPointerCapture = vi.fn()
  fireEvent.pointerDown(edge, { clientX: 0 })
  for (const clientX of [20, 240, 900]) fireEvent.pointerMove(edge, { clientX })
  expect(onResize.mock.calls).toEqual([
    ['cone', 80],
    ['cone', 240],
    ['cone', 600],
  ])
})

it('finds what stands in a line, also behind a folded group', () => {
  const groups = [
    { value: 'small', count: 2 },
    { value: 'big', count: 3 },
    { value: null, count: 1 },
  ]
  const { count, lineAt } = linesOf(6, groups, new Set([groupKey('big')]))
  const lines = Array.from({ length: count }, (_, index) => lineAt(index))
  expect(lines.map((line) => ('place' in line ? line.place : line.group.value))).toEqual([
    'small',
    0,
    1,
    'big',
    null,
    5,
  ])
})

it.each([null, ''])('calls the rows without a kiln by that (%j)', (value) => {
  const property: Property = { id: 'k', name: 'Kiln', field_type: 'select', config: {} }
  const writing = { locale: 'en', today: '2026-05-14' }
  const group = { value, property, writing, count: 2, isFolded: false, columnSpan: 1 }
  render(<GroupHeaderRow {...group} onToggle={vi.fn()} />)
  expect(screen.getByRole('button').textContent).toBe('No Kiln(2)')
})
