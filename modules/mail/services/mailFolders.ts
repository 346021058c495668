import { queryOptions } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

/** A folder or a label that people have made in a mailbox. */
export type MailFolder = Database['public']['Tables']['mail_folders']['Row']

export function mailFoldersQuery(mailboxId: string) {
  return queryOptions({
    queryKey: ['mail-folders', mailboxId],
    queryFn: ({ queryKey, signal }) => {
      const read = async () => {
        const rows = backendClient.from('mail_folders').select().eq('mailbox_id', mailboxId)
        return (await rows.order('name').abortSignal(signal).throwOnError()).data
      }
      return keepForOffline(`mail-folders:${mailboxId}`, queryKey, read())
    },
  })
}
