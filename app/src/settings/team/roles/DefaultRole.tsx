import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { updateWorkspace } from '~/packages/core/workspace/updateWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { useDefaultRole } from './useDefaultRole'
import { useRoleChoices } from './useRoleChoices'
import { useRoleHelp } from './useRoleHelp'

/** What people become who come without anybody saying it. */
export function DefaultRole() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const roles = useRoleChoices({ withOwn: false })
  const role = useDefaultRole()
  const save = useMutation({
    mutationFn: (default_role: string) => updateWorkspace(workspaceId, { settings: { default_role } }),
    meta: { failureTitle: t('team.invite.failedUpdateDefaultRole', 'Failed to update default role.') },
    onSuccess: (_, choice) => {
      const name = roles.find(({ value }) => value === choice)?.label
      showToast({ title: t('team.invite.defaultRoleSetTo', 'Default role set to {{role}}', { role: name }) })
      return queryClient.invalidateQueries({ queryKey: ['workspaces'] })
    },
  })
  return (
    <Select
      label={t('roles.default', 'New people become')}
      options={roles}
      value={role}
      help={useRoleHelp(role)}
      disabled={save.isPending}
      onChange={(choice) => save.mutate(choice)}
    />
  )
}
