import { expect, it, vi } from 'vitest'
import { getDebugEntries, installDebugCapture } from './debugCapture'
import { buildDebugReport } from './debugReport'

it('keeps what the console is told and what nobody caught, and tells the console all the same', () => {
  const told = vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(console, 'debug').mockReturnValue()
  installDebugCapture()
  installDebugCapture()
  const error = new Error('Kiln cold')
  console.error(error, { degrees: 20 })
  window.dispatchEvent(new ErrorEvent('error', { message: 'Glaze ran' }))
  const rejection = Object.assign(new Event('unhandledrejection'), { reason: { code: 5 } })
  window.dispatchEvent(rejection)
  expect(told).toHaveBeenCalledExactlyOnceWith(error, { degrees: 20 })
  const kept = getDebugEntries().map(({ level, message }) => [level, message.split('\n')[0]])
  expect(kept).toEqual([
    ['error', 'Error: Kiln cold'],
    ['exception', 'Glaze ran'],
    ['exception', 'UnhandledRejection: {'],
  ])
  for (let count = 0; count < 300; count++) console.debug(count)
  expect(getDebugEntries().at(-1)?.message).toBe('299')
  expect(getDebugEntries().length).toBeLessThan(300)
  expect(buildDebugReport().recentErrors).toEqual([])
})
