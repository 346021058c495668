import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { isFeatureOn, isSwitchOn } from './featureFlags'
import { useStoredOverride } from './useStoredOverride'

type FlagChanges = typeof import('./featureFlagChanges')

export const featureFlagsQuery = queryOptions({
  queryKey: ['feature-flags'],
  queryFn: async ({ signal }) => {
    const columns =
      'id, key, category, description, is_enabled, tenant_visible, enabled_for_workspaces, disabled_for_workspaces, rollout_percentage'
    const { data } = await backendClient.rpc('my_feature_flags').select(columns).abortSignal(signal).throwOnError()
    return data
  },
  staleTime: 10 * 60_000,
})

/** Which features the current workspace has, and how operators switch them. */
export function useFeatureFlags() {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { isOmnarAdmin } = useOmnarContext()
  const { override, setOverride } = useStoredOverride('all-features')
  const { data: flags = [], isPending } = useQuery(featureFlagsQuery)
  const testModeEnabled = isOmnarAdmin && override === 'on'
  const { mutateAsync } = useMutation({
    mutationFn: async (work: (changes: FlagChanges) => Promise<void>) => work(await import('./featureFlagChanges')),
    onSettled: () => queryClient.invalidateQueries({ queryKey: featureFlagsQuery.queryKey }),
  })
  /** Answers whether it was done. Why it was not, the person is told. */
  const change = (work: Parameters<typeof mutateAsync>[0]) =>
    mutateAsync(work).then(
      () => true,
      () => false,
    )
  const batchToggleFlags = (keys: string[], isEnabled: boolean) =>
    change((changes) => changes.switchFlags(keys, isEnabled))

  return {
    flags,
    isLoading: isPending,
    isFeatureEnabled: (key: string) =>
      testModeEnabled ||
      isFeatureOn(
        flags.find((flag) => flag.key === key),
        workspaceId,
      ),
    toggleFlag: (key: string, isEnabled: boolean) => batchToggleFlags([key], isEnabled),
    batchToggleFlags,
    batchToggleFiltered: (isWanted: (flag: (typeof flags)[number]) => boolean, isEnabled: boolean) =>
      batchToggleFlags(
        flags.filter(isWanted).map((flag) => flag.key),
        isEnabled,
      ),
    /** For one workspace; with null it has again what all others have. */
    updateWorkspaceOverride: (key: string, id: string, isEnabled: boolean | null) =>
      change((changes) => changes.overrideFlag(key, id, isEnabled)),
    /** Shows an operator every feature, in this browser only. */
    testModeEnabled,
    toggleTestMode: () => setOverride(testModeEnabled ? null : 'on'),
  }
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
