import { beforeEach, expect, it, vi } from 'vitest'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { copySecret } from './copySecret'

let held = ''
let isInView = true

beforeEach(() => {
  vi.useFakeTimers()
  isInView = true
  const writeText = async (text: string) => {
    if (!isInView) throw new DOMException('Document is not focused', 'NotAllowedError')
    held = text
  }
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  return () => vi.useRealTimers()
})

it('empties the clipboard after half a minute, counted from the last secret', async () => {
  await copySecret('first')
  await vi.advanceTimersByTimeAsync(20_000)
  await copySecret('second')
  await vi.advanceTimersByTimeAsync(20_000)
  expect(held).toBe('second')
  await vi.advanceTimersByTimeAsync(10_000)
  expect(held).toBe('')
})

it('empties it as soon as the person is back from where they pasted', async () => {
  await copySecret('secret')
  isInView = false
  await vi.advanceTimersByTimeAsync(60_000)
  expect(held).toBe('secret')
  isInView = true
  window.dispatchEvent(new Event('focus'))
  await vi.advanceTimersByTimeAsync(0)
  expect(held).toBe('')
})

it('leaves what was copied here since', async () => {
  await copySecret('secret')
  await copyTextToClipboard('an address')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(held).toBe('an address')
})

it('says so when the clipboard is closed', async () => {
  isInView = false
  expect(await copySecret('secret')).toBe(false)
})
