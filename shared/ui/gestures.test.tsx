import { act, fireEvent, render, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { usePersistedState } from './usePersistedState'
import { useSwipeGesture } from './useSwipeGesture'

const swipes = { onSwipeLeft: vi.fn(), onSwipeRight: vi.fn(), onSwipeUp: vi.fn(), onSwipeDown: vi.fn() }
const Card = () => <div data-testid="card" {...useSwipeGesture(swipes)} />

it.each([
  ['far to the left', [-80, 10], 'onSwipeLeft'],
  ['down', [5, 90], 'onSwipeDown'],
  ['too little', [40, 0], undefined],
  ['between two ways', [60, 55], undefined],
] as const)('answers a finger that goes %s', (_, [x, y], name) => {
  vi.clearAllMocks()
  const card = render(<Card />).getByTestId('card')
  const finger = (clientX: number, clientY: number) => [{ identifier: 1, target: card, clientX, clientY }]
  fireEvent.touchStart(card, { touches: finger(100, 100) })
  fireEvent.touchMove(card, { touches: finger(100 + x, 100 + y) })
  fireEvent.touchEnd(card, { changedTouches: finger(100 + x, 100 + y) })
  const called = Object.entries(swipes).filter(([, swipe]) => swipe.mock.calls.length > 0)
  expect(called.map(([key]) => key)).toEqual(name ? [name] : [])
})

it('keeps state in the browser, and follows another tab', () => {
  localStorage.setItem('kiln', '{damaged')
  const { result } = renderHook(() => usePersistedState('kiln', 20))
  expect(result.current[0]).toBe(20)
  act(() => result.current[1]((now) => now + 1))
  act(() => result.current[1]((now) => now + 1))
  expect([result.current[0], localStorage.getItem('kiln')]).toEqual([22, '22'])
  const tell = (newValue: string | null) =>
    act(
      () =>
        void window.dispatchEvent(new StorageEvent('storage', { key: 'kiln', newValue, storageArea: localStorage })),
    )
  tell('900')
  expect(result.current[0]).toBe(900)
  tell(null)
  expect(result.current[0]).toBe(20)
})

it('keeps the text of each record apart where a field stays from one to the next', () => {
  const { result, rerender } = renderHook(({ key }) => usePersistedState(key, ''), { initialProps: { key: 'first' } })
  const [, writeFirst] = result.current
  act(() => writeFirst('For the first'))
  rerender({ key: 'second' })
  expect(result.current[0]).toBe('')
  // An answer for the one that was left.
  act(() => writeFirst('Later'))
  expect([result.current[0], localStorage.getItem('first')]).toEqual(['', '"Later"'])
  rerender({ key: 'first' })
  expect(result.current[0]).toBe('Later')
})
