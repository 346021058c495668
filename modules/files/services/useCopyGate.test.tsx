/*
 * Runs the copy gate over five files with a faked rules answer, one free and four each closed for
 * a different reason. It first waits until the reasons shown match, then tries to take a copy of
 * each, and last turns the public flag off to see the publishing rule drop out.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import * as toasts from '~/shared/ui/showToast'
import type { LibraryFile } from './libraryFile'
import { useCopyGate } from './useCopyGate'

/**
 * Only what differs from allowed, by file id. Files without an entry, such as 'open' and 'old',
 * get every permission.
 */
const rules: Record<string, object> = {
  closed: { share: 'deny' },
  kept: { download: 'deny' },
  inner: { publish: 'deny' },
}
const fileOf = (id: string, state = 'active') => ({ id, name: id, state, workspace_id: 'w' }) as LibraryFile
const files = [fileOf('open'), fileOf('closed'), fileOf('kept'), fileOf('old', 'outdated'), fileOf('inner')]

it('hands out no copy of a file that is outdated or may not be shared or downloaded, and says why', async () => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (_address, init) => {
    const ids: string[] = JSON.parse(typeof init?.body === 'string' ? init.body : '{}').p_asset_ids
    const open = { download: 'allow', share: 'allow', publish: 'allow', print: 'allow' }
    // The overrides are spread last, so 'closed' comes back with share denied and the other three
    // still allowed.
    return new Response(JSON.stringify(ids.map((asset_id) => ({ asset_id, ...open, ...rules[asset_id] }))))
  })
  const toast = vi.spyOn(toasts, 'showToast')
  const client = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  const { result, rerender } = renderHook((isPublic: boolean) => useCopyGate(files, isPublic), {
    wrapper,
    initialProps: true,
  })
  const reasons = () => files.map((file) => result.current.reasonAgainst(file))
  await expect
    .poll(reasons)
    .toEqual([
      undefined,
      'Sharing this file is restricted',
      'Downloading this file is restricted',
      'This asset is outdated and no longer recommended for use.',
      'Publishing this file is restricted',
    ])
  const take = vi.fn()
  // One at a time, because attempt waits for the rules before it acts.
  for (const file of files) await result.current.attempt(file, () => take(file.id)) // oxlint-disable-line no-await-in-loop
  expect(take.mock.calls).toEqual([['open']])
  // One message for each refused file, none for 'open'.
  expect(toast).toHaveBeenCalledTimes(4)
  // A design stays within the team.
  rerender(false)
  // The last file is 'inner', whose only denial is publishing, and that counts for public copies
  // alone.
  expect(reasons().at(-1)).toBeUndefined()
})
