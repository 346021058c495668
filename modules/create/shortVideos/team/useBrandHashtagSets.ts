import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { hashtagSetQuery, noHashtagRules, type HashtagSet } from '~/modules/create/shortVideos/sharing/hashtags'

/** What a workspace wants of the tags of its posts, to be read and changed. */
export function useBrandHashtagSets() {
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const query = hashtagSetQuery(workspaceId)
  const { data, isLoading, error } = useQuery({ ...query, enabled: workspaceId !== '' })
  const { mutateAsync, isPending } = useMutation({
    mutationFn: async ({ alwaysTags, bannedTags, platformRules }: HashtagSet) => {
      if (!workspaceId) throw new Error('No active workspace')
      const row = {
        workspace_id: workspaceId,
        always_tags: alwaysTags,
        banned_tags: bannedTags,
        platform_rules: platformRules,
        updated_by: userId || null,
        updated_at: new Date().toISOString(),
      }
      await backendClient.from('brand_hashtag_sets').upsert(row, { onConflict: 'workspace_id' }).throwOnError()
    },
    meta: { tellsFailure: true },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: query.queryKey }),
  })
  return { config: data ?? noHashtagRules, isLoading, error, save: mutateAsync, isSaving: isPending, workspaceId }
}
