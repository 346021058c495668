/*
 * Reads the suggestions of a workspace together with their files, and offers the two decisions
 * about them. Waiting and latest suggestions live under separate keys with a common first part, so
 * one refresh reaches both. Each decision is written to the database first, and the lists are then
 * fetched anew instead of being changed in place.
 */
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow } from '~/shared/records/changeRow'
import type { Overrides, Suggestion } from './suggestions'

/**
 * The name after `!` tells the database which foreign key to follow, and the file it leads to
 * arrives as `asset`.
 */
const columns =
  '*, asset:assets!ai_suggestions_asset_id_fkey(id, name, type, thumbnail_url, state, metadata, tags, folder_id)'

/** What AI proposes for files that are still there: what waits for a decision, or the latest of all. */
export const suggestionsQuery = (workspaceId: string, which: 'pending' | 'latest') =>
  queryOptions({
    queryKey: ['ai-suggestions', workspaceId, which],
    queryFn: async ({ signal }): Promise<Suggestion[]> => {
      let rows = backendClient
        .from('ai_suggestions')
        .select<string, Suggestion>(columns)
        .eq('workspace_id', workspaceId)
      // Must be added before the order and the limit, which end the part of the query that takes
      // filters.
      if (which === 'pending') rows = rows.eq('status', 'pending')
      const { data } = await rows
        .order('created_at', { ascending: false })
        .limit(which === 'pending' ? 200 : 100)
        .abortSignal(signal)
        .throwOnError()
      // Runs after the limit, so fewer rows than 200 or 100 can come back even if more exist. It
      // drops suggestions whose file is missing or deleted.
      return data.filter(({ asset }) => asset && asset.state !== 'deleted')
    },
    enabled: workspaceId !== '',
  })

/** The suggestions of a workspace, and what people decide about them. */
export function useAiSuggestions(which: 'pending' | 'latest' = 'pending') {
  const { t } = useTranslation('tidy')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const queryClient = useQueryClient()
  const query = useQuery(suggestionsQuery(workspaceId, which))
  // Matches by the first part of the key, which covers every workspace and both values of `which`.
  // Tags and files are included because accepting can change them.
  const refresh = () => {
    for (const list of ['ai-suggestions', 'workspace-tags', ...fileQueries])
      void queryClient.invalidateQueries({ queryKey: [list] })
  }
  // Corrections left out are sent as an empty object. The refresh follows failure as well as
  // success, so the list shows what is really stored.
  const approveSuggestion = useMutation({
    mutationFn: async ({ id, overrides = {} }: { id: string; overrides?: Overrides }) => {
      await backendClient.rpc('approve_ai_suggestion', { p_suggestion_id: id, p_overrides: overrides }).throwOnError()
    },
    onSettled: refresh,
    meta: { failureTitle: t('notAccepted', 'The suggestion could not be accepted') },
  })
  // Only the status changes and the row stays, so a dismissed suggestion leaves the waiting list
  // but can still appear among the latest.
  const dismissSuggestion = useMutation({
    mutationFn: (id: string) => changeRow('ai_suggestions', id, { status: 'dismissed' }),
    onSettled: refresh,
    meta: { failureTitle: t('notDismissed', 'The suggestion could not be dismissed') },
  })
  return { query, approveSuggestion, dismissSuggestion, workspaceId, userId }
}
