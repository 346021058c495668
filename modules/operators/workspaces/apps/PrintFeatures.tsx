/*
 * Lists the feature flags of the category `print_fulfillment`, with one switch each for a single
 * workspace. The flags come from a shared query. A row writes its change as an override for this
 * workspace and then invalidates that query, so the rows are drawn again from what was stored.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { overrideFlag } from '~/packages/core/rights/featureFlagChanges'
import { isFeatureOn } from '~/packages/core/rights/featureFlags'
import { featureFlagsQuery } from '~/packages/core/rights/useFeatureFlags'
import type { AnswerOf } from '~/packages/db/answerOf'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'

type Flag = AnswerOf<() => typeof featureFlagsQuery>[number]

/** What a workspace may have printed. Each feature stands here as soon as the platform knows it. */
export function PrintFeatures({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('admin')
  // While the flags load, or if they cannot be loaded, the list is empty and the whole section
  // stays away, heading included.
  const { data: flags = [] } = useQuery(featureFlagsQuery)
  const features = flags.filter(({ category }) => category === 'print_fulfillment')
  if (features.length === 0) return null
  return (
    <section aria-labelledby="print-features" className="mb-6">
      <h2 id="print-features" className="flex h-9 items-center border-b text-sm font-semibold">
        {t('tenantAccess.printFulfillment.title', 'Printing')}
      </h2>
      <ul className="divide-y">
        {features.map((flag) => (
          <PrintFulfilmentFlagRow key={flag.key} flag={flag} workspaceId={workspaceId} />
        ))}
      </ul>
    </section>
  )
}

/**
 * Each row has its own mutation, so a running change locks only its own switch.
 */
function PrintFulfilmentFlagRow({ flag, workspaceId }: { flag: Flag; workspaceId: string }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const change = useMutation({
    mutationFn: (isOn: boolean) => overrideFlag(flag.key, workspaceId, isOn),
    meta: { failureTitle: t('tenantAccess.printFulfillment.failed', 'The print feature could not be switched') },
    // Runs after a failure too. The returned promise keeps the change pending until the flags are
    // fetched again; without it the switch would jump back to the old value for a moment.
    onSettled: () => queryClient.invalidateQueries({ queryKey: featureFlagsQuery.queryKey }),
  })
  // No workspace can have it before the platform lets it be seen.
  const isComing = flag.tenant_visible === false
  // While a change runs, the value just chosen counts: pressing a switch that is off makes
  // `variables` true, and it shows as on before the backend answers.
  const isOn = change.isPending ? change.variables : isFeatureOn(flag, workspaceId)
  const state = isOn ? t('common:enabled', 'Enabled') : t('common:disabled', 'Disabled')
  return (
    <li className="flex items-center gap-3 py-3">
      <div className="min-w-0 flex-1">
        <Switch
          label={flag.description || flag.key}
          help={isComing ? t('tenantAccess.printFulfillment.notYetLive', 'Not yet globally available') : state}
          value={isOn}
          disabled={isComing || change.isPending}
          onChange={(next) => change.mutate(next)}
        />
      </div>
      {isComing && <Tag>{t('tenantAccess.printFulfillment.comingSoon', 'Coming soon')}</Tag>}
    </li>
  )
}
