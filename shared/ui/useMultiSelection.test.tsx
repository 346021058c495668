import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useMultiSelection } from './useMultiSelection'

const shown = ['clay', 'glaze', 'kiln', 'shelf']
const keys = { shiftKey: false, ctrlKey: false, metaKey: false }
const [plain, ctrl, shift] = [keys, { ...keys, ctrlKey: true }, { ...keys, shiftKey: true }]

it.each<[string, [string, typeof keys][], string[]]>([
  [
    'nothing, by a second click on the only one',
    [
      ['clay', plain],
      ['clay', plain],
    ],
    [],
  ],
  ['one alone with Shift, before anything was clicked', [['kiln', shift]], ['kiln']],
  [
    'what lies between, beside what was chosen',
    [
      ['shelf', ctrl],
      ['glaze', ctrl],
      ['clay', shift],
    ],
    ['shelf', 'glaze', 'clay'],
  ],
  [
    'one by one with Ctrl',
    [
      ['clay', ctrl],
      ['kiln', ctrl],
      ['clay', ctrl],
    ],
    ['kiln'],
  ],
])('chooses %s', (_, clicks, chosen) => {
  const { result, rerender } = renderHook(({ key }) => useMultiSelection(key), { initialProps: { key: 'images' } })
  for (const [id, click] of clicks) act(() => result.current.handleClick(id, click, shown))
  expect(result.current.selectedArray.toSorted()).toEqual(chosen.toSorted())
  rerender({ key: 'logos' })
  expect(result.current.count).toBe(0)
})
