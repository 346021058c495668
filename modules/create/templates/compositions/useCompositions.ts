import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useFeatureFlags } from '~/packages/core/rights/useFeatureFlags'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useActiveBrandKit } from '~/shared/brand/activeBrandKit'
import { logosOfSettings } from '~/shared/brand/brandKits'
import type { ComposedWish } from './composeByRule'
import { compositionsQuery } from './compositionsData'

/** The designs for a wish, the same ones wherever they are shown. */
export function useCompositions(wish: ComposedWish) {
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { currentWorkspace } = useCurrentWorkspace()
  const { activeBrandKitId, brandKitEnabled } = useActiveBrandKit()
  const { isFeatureEnabled, isLoading } = useFeatureFlags()
  const [hasAi, mayUseAi] = [useHasAi(), useModuleAccess().canAccess('ai', 'view')]
  const query = compositionsQuery(wish, {
    queryClient,
    workspaceId,
    company: currentWorkspace?.name ?? '',
    logos: logosOfSettings(currentWorkspace?.settings),
    kitId: (brandKitEnabled && activeBrandKitId) || undefined,
    mayAskAi: hasAi && mayUseAi && isFeatureEnabled('ai_auto_generate_enabled'),
  })
  return useQuery({ ...query, enabled: currentWorkspace !== null && !isLoading })
}
