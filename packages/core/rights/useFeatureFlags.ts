import { queryOptions, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { isFeatureOn, isSwitchOn } from './featureFlags'

export const featureFlagsQuery = queryOptions({
  queryKey: ['feature-flags'],
  queryFn: async ({ signal }) => {
    const columns =
      'id, key, category, is_enabled, tenant_visible, enabled_for_workspaces, disabled_for_workspaces, rollout_percentage'
    const { data } = await backendClient.from('feature_flags').select(columns).abortSignal(signal).throwOnError()
    return data
  },
  staleTime: 10 * 60_000,
})

/** Which features the current workspace has. */
export function useFeatureFlags() {
  const workspaceId = useWorkspaceId()
  const { data: flags = [], isPending } = useQuery(featureFlagsQuery)
  const isFeatureEnabled = (key: string) =>
    isFeatureOn(
      flags.find((flag) => flag.key === key),
      workspaceId,
    )
  return { flags, isLoading: isPending, isFeatureEnabled }
}

/** One feature; on until a flag says otherwise. */
export function useFeatureFlag(key: string) {
  const workspaceId = useWorkspaceId()
  const { data: flags, isPending } = useQuery(featureFlagsQuery)
  return {
    enabled: isSwitchOn(
      flags?.find((flag) => flag.key === key),
      workspaceId,
    ),
    loading: isPending,
  }
}

/** Flags that screens know by the name of their feature. */
const featureKeys = { templates: 'branded-templates' }

/** A feature by its name; a workspace for which it was switched off does not have it, whatever else is set. */
export function useMappedFeatureFlag(feature: keyof typeof featureKeys) {
  const workspaceId = useWorkspaceId()
  const { data: flags, isPending } = useQuery(featureFlagsQuery)
  const flag = flags?.find((one) => one.key === featureKeys[feature])
  return { enabled: isSwitchOn(flag, workspaceId, 'off'), loading: isPending }
}
