import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import {
  addDepartmentMailbox,
  changeReplies,
  departmentMailboxesQuery,
  eligibleMailboxesQuery,
  provisionDepartmentMailbox,
  removeDepartmentMailbox,
  setPrimaryDepartmentMailbox,
} from '~/shared/mail/departmentMailboxes'

/** The mailboxes of a department, the first one before the others. */
export const useDepartmentMailboxes = (department: string) =>
  useQuery(departmentMailboxesQuery(useWorkspaceId(), department))

export const useEligibleDepartmentMailboxes = () => useQuery(eligibleMailboxesQuery(useWorkspaceId()))

/** A change after which everybody's lists of mailboxes are read anew. */
function useChange<Input, Output>(change: (workspaceId: string, input: Input) => Promise<Output>) {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: (input: Input) => change(workspaceId, input),
    meta: { failureTitle: t('mailboxes.notSaved', 'The mailboxes could not be changed') },
    // Some pages are only there for who has a mailbox for them.
    onSettled: () =>
      Promise.all(
        ['department-mailboxes', 'mail-mailboxes', 'omnar-context'].map((name) =>
          queryClient.invalidateQueries({ queryKey: [name] }),
        ),
      ),
  })
}

type Place = { department: string; mailboxId: string }

export const useSetPrimaryDepartmentMailbox = () => useChange(setPrimaryDepartmentMailbox)
export const useAddDepartmentMailbox = () =>
  useChange((workspaceId, { department, mailboxId }: Place) => addDepartmentMailbox(workspaceId, department, mailboxId))
export const useProvisionDepartmentMailbox = () =>
  useChange((workspaceId, { department }: { department: string }) =>
    provisionDepartmentMailbox(workspaceId, department),
  )
export const useRemoveDepartmentMailbox = () =>
  useChange((_, { mappingId }: Place & { mappingId: string }) => removeDepartmentMailbox(mappingId))
export const useChangeReplies = () =>
  useChange((_, { mappingId, ...replies }: { mappingId: string } & Parameters<typeof changeReplies>[1]) =>
    changeReplies(mappingId, replies),
  )
