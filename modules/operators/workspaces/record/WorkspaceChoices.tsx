import { useMutation } from '@tanstack/react-query'
import { useWorkspaceRefresh } from '~/modules/operators/workspaces/useWorkspaceActions'
import type { WorkspaceRecord } from '~/modules/operators/workspaces/workspacesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { Switch } from '~/shared/ui/Switch'
import { showToast } from '~/shared/ui/showToast'
import { AutomationPause } from './AutomationPause'
import { RegionMove } from './RegionMove'
import { useSettingChange } from './useSettingChange'

/** How a workspace works, as far as the platform decides it. Each takes effect at once. */
export function WorkspaceChoices({ workspace }: { workspace: WorkspaceRecord }) {
  const { t } = useTranslation('admin')
  const refresh = useWorkspaceRefresh()
  const settings = jsonObject(workspace.settings)
  const roles = useSettingChange(workspace.id, 'group_scoped_roles_enabled', {
    failed: t('choices.rolesFailed', 'Failed to update group-scoped roles setting'),
    done: (isOn) =>
      isOn ? t('choices.rolesOn', 'Group-scoped roles enabled') : t('choices.rolesOff', 'Group-scoped roles disabled'),
  })
  const operations = useMutation({
    mutationFn: async (p_enabled: boolean) => {
      await backendClient.rpc('set_operations_mode', { p_workspace_id: workspace.id, p_enabled }).throwOnError()
    },
    meta: { failureTitle: t('choices.operationsFailed', 'Stock and orders could not be switched') },
    onSuccess: (_, isOn) => {
      showToast({
        title: isOn
          ? t('choices.operationsOn', 'Stock and orders are shown')
          : t('choices.operationsOff', 'Stock and orders are hidden'),
      })
      return refresh()
    },
  })
  return (
    <section aria-labelledby="workspace-choices" className="mb-8">
      <h2 id="workspace-choices" className="mb-4 text-sm font-semibold">
        {t('choices.title', 'How it works')}
      </h2>
      <div className="grid gap-4">
        <Switch
          label={t('choices.operations', 'Stock and orders')}
          help={t(
            'choices.operationsHelp',
            'Without them the panels show neither inventory nor orders. Nothing is lost.',
          )}
          value={operations.isPending ? operations.variables : settings.operations_mode !== 'simple'}
          disabled={operations.isPending}
          onChange={(isOn) => operations.mutate(isOn)}
        />
        <Switch
          label={t('choices.roles', 'Roles by group')}
          help={t('choices.rolesHelp', 'Administrators may make people group admins and group contributors.')}
          value={(roles.waiting ?? settings.group_scoped_roles_enabled) !== false}
          disabled={roles.waiting !== undefined}
          onChange={roles.change}
        />
        <AutomationPause workspaceId={workspace.id} />
        <RegionMove workspaceId={workspace.id} />
      </div>
    </section>
  )
}
