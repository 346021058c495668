import { afterEach, expect, it, vi } from 'vitest'
import { holdWhileComposing } from './holdWhileComposing'

afterEach(() => void vi.useRealTimers())

it('lets what others write wait until a composed word is whole, or rests', () => {
  vi.useFakeTimers()
  const seen: string[] = []
  const held = holdWhileComposing((change: string) => seen.push(change))
  const compose = (step: string) => document.dispatchEvent(new CompositionEvent(`composition${step}`))
  held.receive('before')
  compose('start')
  held.receive('one')
  held.receive('two')
  expect(seen).toEqual(['before'])
  compose('end')
  compose('start')
  vi.advanceTimersByTime(1000)
  expect(seen).toEqual(['before'])
  compose('end')
  vi.advanceTimersByTime(100)
  expect(seen).toEqual(['before', 'one', 'two'])
  compose('update')
  held.receive('three')
  vi.advanceTimersByTime(2500)
  expect(seen.at(-1)).toBe('three')
  held.end()
})
