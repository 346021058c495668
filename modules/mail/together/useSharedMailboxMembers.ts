/*
 * Loads the member rows of a whole workspace with one query and picks those of one mailbox in the
 * hook, so that several mailboxes share a single cache entry. The two mutations write or delete
 * one row and then refresh the lists that depend on membership.
 */
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

/** What somebody may do in a mailbox that they share. */
export type MailboxRole = 'writer' | 'reader'

const rows = () => backendClient.from('mail_shared_mailbox_members')

const sharedMailboxMembersQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['mailbox-members', workspaceId],
    queryFn: ({ signal }) =>
      fetchAllRows(() =>
        rows()
          .select('mailbox_id, user_id, role')
          .eq('workspace_id', workspaceId)
          .order('created_at')
          .abortSignal(signal),
      ),
  })

/** Whom a shared mailbox names, and how to change that. Without anybody the whole team shares it. */
export function useSharedMailboxMembers(mailboxId: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  const all = useQuery(sharedMailboxMembersQuery(workspace_id))
  // Each key is given by its first part only, which matches the entries of any workspace. The
  // promise is returned, so a mutation stays pending until the active lists have been refetched.
  const refresh = () =>
    Promise.all(
      ['mailbox-members', 'mail-mailboxes', 'mail-storage'].map((name) =>
        queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    )
  const settled = {
    onSettled: refresh,
    meta: { failureTitle: t('together.notShared', 'The people who share it could not be changed') },
  }
  const save = useMutation({
    // The conflict target is the pair of mailbox and user: naming somebody who is already there
    // changes the role in their row.
    mutationFn: async ({ userId, role = 'writer' }: { userId: string; role?: MailboxRole }) => {
      const member = { workspace_id, mailbox_id: mailboxId, user_id: userId, role }
      await rows().upsert(member, { onConflict: 'mailbox_id,user_id' }).throwOnError()
    },
    ...settled,
  })
  const remove = useMutation({
    mutationFn: async (userId: string) => {
      // Both conditions are needed. With the mailbox alone everybody in it would go, with the user
      // alone their rows in other mailboxes.
      await rows().delete().eq('mailbox_id', mailboxId).eq('user_id', userId).throwOnError()
    },
    ...settled,
  })
  // Stays undefined until there is data; an empty list would already say that nobody is named.
  return { members: all.data?.filter(({ mailbox_id }) => mailbox_id === mailboxId), save, remove }
}
