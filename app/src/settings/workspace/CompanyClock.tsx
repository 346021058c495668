import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { updateWorkspace } from '~/packages/core/workspace/updateWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { TimeZoneField } from '~/shared/people/TimeZoneField'
import { FormSection } from '~/shared/ui/FormSection'

/** By which clock the company works, wherever its people are. A choice is saved at once. */
export function CompanyClock({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const { data: zone } = useQuery(
    backendQuery(['workspaces', 'zone', workspaceId], () =>
      backendClient.rpc('workspace_zone', { p_workspace_id: workspaceId }),
    ),
  )
  const save = useMutation({
    mutationFn: (timezone: string | null) => updateWorkspace(workspaceId, { settings: { timezone } }),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['workspaces'] }),
  })
  if (!zone) return null
  return (
    <FormSection
      title={t('profile.timezone', 'Time zone')}
      text={t('company.clockText', 'Reports, reminders and the days of your company follow this clock')}
    >
      <TimeZoneField
        label={t('profile.timezone', 'Time zone')}
        hideLabel
        disabled={save.isPending}
        value={save.isPending ? save.variables : zone}
        onChange={(next) => save.mutate(next)}
      />
    </FormSection>
  )
}
