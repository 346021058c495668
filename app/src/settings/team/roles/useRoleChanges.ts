import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { roleColumns } from '~/packages/core/rights/heldRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { deleteCustomRole, saveCustomRole, type CustomRole } from './customRolesData'

/** Makes, changes and deletes the roles of the workspace's own. */
export function useRoleChanges() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const onSettled = () =>
    Promise.all(
      ['custom-roles', 'workspace-members', 'workspace-invitations'].map((name) =>
        queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    )
  return {
    save: useMutation({
      mutationFn: (role: CustomRole) => saveCustomRole(workspaceId, role),
      meta: { failureTitle: t('roles.notSaved', 'The role could not be saved') },
      onSettled,
    }),
    remove: useMutation({
      /** `next` is what a role field holds. */
      mutationFn: ({ id, next }: { id: string; next: string }) => deleteCustomRole(id, roleColumns(next)),
      meta: { failureTitle: t('roles.notDeleted', 'The role could not be deleted') },
      onSettled,
    }),
  }
}
