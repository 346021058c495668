/*
 * Checks how the file gate behaves while rules are still on their way. The faked fetch holds back
 * each answer until the test releases it, so there is a moment in which a file is listed but its
 * rules are unknown. Two presses in that moment must lead to one action and no message.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import * as toasts from '~/shared/ui/showToast'
import type { LibraryFile } from './libraryFile'
import { useFileGate } from './useFileGate'

/**
 * Makes a new object at each call, so the gate has to recognise files by id.
 */
const fileOf = (id: string): LibraryFile => ({
  id,
  workspace_id: 'w',
  name: `${id}.csv`,
  title: null,
  description: null,
  type: 'document',
  url: '',
  web_edit_url: null,
  thumbnail_url: null,
  state: 'active',
  tags: null,
  size: 1,
  folder_id: null,
  user_id: null,
  metadata: null,
  restrictions: null,
  expires_on: null,
  created_at: '',
  updated_at: '',
})

it('waits for the rules of a file that was just listed, and does what was pressed once', async () => {
  const client = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  // One release function for each request still held back.
  const arrivals: (() => void)[] = []
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (_address, init) => {
    const ids: string[] = JSON.parse(typeof init?.body === 'string' ? init.body : '{}').p_asset_ids
    // Stops here until the test calls the stored resolve.
    await new Promise<void>((resolve) => arrivals.push(resolve))
    const rules = { download: 'allow', share: 'allow', publish: 'allow', print: 'allow' }
    return new Response(JSON.stringify(ids.map((asset_id) => ({ asset_id, ...rules }))))
  })
  const toast = vi.spyOn(toasts, 'showToast')
  // Waits for a request to be pending, then lets it through. Taking it off the list brings the
  // length back to 0, ready for the next call.
  const arrive = async () => {
    await expect.poll(() => arrivals.length).toBe(1)
    await act(async () => arrivals.shift()?.())
  }

  const { result, rerender } = renderHook((files: LibraryFile[]) => useFileGate(files), {
    wrapper,
    initialProps: [fileOf('first')],
  })
  await arrive()
  await expect.poll(() => result.current.rulesOf(fileOf('first'))).toBeDefined()
  rerender([fileOf('first'), fileOf('last')])
  // Listing a second file must not lose the rules already read for the first.
  expect(result.current.rulesOf(fileOf('first'))).toBeDefined()
  const open = vi.fn()
  // Pressed twice before the rules of 'last' are there. The second press is dropped.
  result.current.attempt('share', fileOf('last'), open)
  result.current.attempt('share', fileOf('last'), open)
  expect(open).not.toHaveBeenCalled()
  await arrive()
  await expect.poll(() => open.mock.calls.length).toBe(1)
  expect(toast).not.toHaveBeenCalled()
})
