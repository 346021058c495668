import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { overrideFlag } from '~/packages/core/rights/featureFlagChanges'
import { featureFlagsQuery } from '~/packages/core/rights/useFeatureFlags'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { Switch } from '~/shared/ui/Switch'

/** Opens calls, numbers and texts for a workspace, which cost the platform money. */
export function Telephony({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const queryKey = ['telephony-open', workspaceId]
  const { data: isOpen } = useQuery(
    backendQuery(queryKey, () => backendClient.rpc('get_telephony_state', { p_workspace_id: workspaceId })),
  )
  const change = useMutation({
    mutationFn: (isOn: boolean) => overrideFlag('telephony', workspaceId, isOn),
    meta: { failureTitle: t('telephony.failed', 'Telephony could not be changed') },
    onSettled: () =>
      Promise.all(
        [queryKey, featureFlagsQuery.queryKey].map((list) => queryClient.invalidateQueries({ queryKey: list })),
      ),
  })
  if (isOpen === undefined) return null
  return (
    <section aria-labelledby="telephony" className="mb-8">
      <h2 id="telephony" className="mb-1 text-sm font-semibold">
        {t('telephony.title', 'Telephony')}
      </h2>
      <p className="mb-3 text-sm text-muted-foreground">
        {t('telephony.text', 'Calls, numbers and SMS through the provider, paid for by the platform.')}
      </p>
      <Switch
        label={t('telephony.open', 'Open for this workspace')}
        value={change.isPending ? change.variables : isOpen}
        disabled={change.isPending}
        onChange={(isOn) => change.mutate(isOn)}
      />
    </section>
  )
}
