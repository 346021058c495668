import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useBannerHostSlot } from './useBannerHostSlot'

it('lets one of several hosts show the strip, and the next one when that goes', () => {
  const [first, second, third] = [0, 1, 2].map(() => renderHook(useBannerHostSlot))
  const shown = () => [first, second, third].map((host) => host?.result.current)
  expect(shown()).toEqual([true, false, false])
  second?.unmount()
  first?.unmount()
  expect(third?.result.current).toBe(true)
})
