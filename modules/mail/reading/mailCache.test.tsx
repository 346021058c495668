/*
 * Checks that taking back one cached change restores just the rows of that change: Two returns to
 * the inbox, while Three, archived after it, stays away.
 */
import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'
import type { MailRow } from './mail'
import { patchCachedMessages } from './mailCache'
import { mailListQuery } from './mailData'

it('takes one change back and leaves a later one', () => {
  const queryClient = new QueryClient()
  const { queryKey } = mailListQuery('hello', 'inbox')
  const place = { folder: 'inbox', custom_folder_id: null, snoozed_until: null, focused: true }
  // The days run from 24 down to 22, newest first, the order into which taking back sorts the
  // rows.
  const rows = ['One', 'Two', 'Three'].map(
    (id, index) => ({ ...place, id, received_at: `2026-12-2${4 - index}` }) as MailRow,
  )
  queryClient.setQueryData(queryKey, { pages: [{ rows }], pageParams: [undefined] })
  const takeBack = patchCachedMessages(queryClient, 'hello', ['Two'], { folder: 'archive' })
  patchCachedMessages(queryClient, 'hello', ['Three'], { folder: 'archive' })
  takeBack()
  expect(queryClient.getQueryData(queryKey)?.pages[0]?.rows.map(({ id }) => id)).toEqual(['One', 'Two'])
})
