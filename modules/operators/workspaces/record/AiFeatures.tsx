/*
 * Switches the AI features of one workspace off together, or clears its overrides so that the
 * platform's setting counts again. The state is read from the feature flags, each of which lists
 * the workspaces it is enabled or disabled for. A button writes an override for every flag of the
 * category, after which the flags are loaded anew and the text and buttons follow from them.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { overrideFlag } from '~/packages/core/rights/featureFlagChanges'
import { featureFlagsQuery } from '~/packages/core/rights/useFeatureFlags'
import { Button } from '~/shared/ui/Button'

/** Takes all AI features from a workspace, or lets them follow the platform again. */
export function AiFeatures({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const { data: flags = [] } = useQuery(featureFlagsQuery)
  const features = flags.filter(({ category }) => category === 'ai_features')
  // The variable is the override itself: false switches a feature off, null removes the
  // workspace's own setting. It also tells which of the two buttons shows that it is loading.
  const change = useMutation({
    mutationFn: async (isEnabled: false | null) => {
      // The flags are changed one after another, and the first failure ends the loop with the
      // earlier ones already changed.
      for (const { key } of features) await overrideFlag(key, workspaceId, isEnabled)
    },
    meta: { failureTitle: t('ai.failed', 'AI features could not be changed') },
    // Runs after failure too, since a loop that broke off halfway may have changed some flags.
    onSettled: () => queryClient.invalidateQueries({ queryKey: featureFlagsQuery.queryKey }),
  })
  // Covers loading as well, as flags is then an empty list. It must stand before every, which is
  // true for an empty list and would report all features as off.
  if (features.length === 0) return null
  const isOff = features.every((flag) => flag.disabled_for_workspaces?.includes(workspaceId))
  // With three features and the workspace in one disabled list, isOff is false and isOwn is true:
  // the text says that some differ, and both buttons work. In no list at all, only switching off
  // is possible.
  const isOwn =
    isOff ||
    features.some((flag) =>
      [flag.disabled_for_workspaces, flag.enabled_for_workspaces].some((ids) => ids?.includes(workspaceId)),
    )
  return (
    <section aria-labelledby="ai-features" className="mb-8">
      <h2 id="ai-features" className="mb-1 text-sm font-semibold">
        {t('ai.title', 'AI features')}
      </h2>
      <p className="mb-3 text-sm text-muted-foreground">
        {isOff
          ? t('ai.off', 'All are off in this workspace.')
          : isOwn
            ? t('ai.mixed', 'Some differ from the platform.')
            : t('ai.follows', 'They follow the platform.')}
      </p>
      <div className="flex gap-2">
        <Button
          size="sm"
          disabled={isOff}
          loading={change.isPending && change.variables === false}
          onClick={() => change.mutate(false)}
        >
          {t('ai.switchOff', 'Switch all off')}
        </Button>
        <Button
          size="sm"
          disabled={!isOwn}
          loading={change.isPending && change.variables === null}
          onClick={() => change.mutate(null)}
        >
          {t('ai.reset', 'Follow the platform')}
        </Button>
      </div>
    </section>
  )
}
