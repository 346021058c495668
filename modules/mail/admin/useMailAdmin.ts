/*
 * Gives the forms of the console one mutation for the actions that change mailboxes, groups and
 * aliases. The action is fixed when the hook is called, and `data` comes with each call.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'

type Action = 'change_mailbox' | 'save_group' | 'delete_group' | 'add_alias' | 'remove_alias'

/** Something that an administrator does with the company's mail. Without `failureTitle` the form says what went wrong. */
export function useMailAdmin(action: Action, failureTitle?: string) {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: (data: object) => callFunction('mail-admin', { action, workspaceId, data }),
    meta: failureTitle ? { failureTitle } : { tellsFailure: true },
    // Runs after a failure as well. The mutation stays pending until the active lists under these
    // names are read again.
    onSettled: () =>
      Promise.all(
        ['mail-admin', 'mail-audit-log', 'mail-mailboxes', 'mail-storage'].map((name) =>
          queryClient.invalidateQueries({ queryKey: [name] }),
        ),
      ),
  })
}
