import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { accessOf, defaultAccess, type DesignAccessSettings } from './designAccess'

const settingsQuery = (designId: string | undefined) =>
  queryOptions({
    queryKey: ['design-access-settings', designId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('design_access_settings')
        .select()
        .eq('design_id', designId ?? '')
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return accessOf(data)
    },
    staleTime: 30_000,
    enabled: Boolean(designId),
  })

async function writeSettings(designId: string | undefined, settings: DesignAccessSettings): Promise<void> {
  if (!designId) throw new Error('Missing designId')
  await backendClient
    .rpc('upsert_design_access_settings', {
      p_design_id: designId,
      p_who_can_access: settings.whoCanAccess,
      p_default_role: settings.defaultRole,
      p_discoverable_via_search: settings.discoverableViaSearch,
      p_viewers_can_export: settings.viewersCanExport,
    })
    .throwOnError()
}

/**
 * The access settings of a design. Until they have been read they are only the defaults, and nothing may be saved: it
 * would write over the real ones.
 */
export function useDesignAccessSettings(designId: string | undefined) {
  const queryClient = useQueryClient()
  const query = settingsQuery(designId)
  const { data, isError, refetch } = useQuery(query)
  const saving = useMutation({
    mutationFn: (settings: DesignAccessSettings) => writeSettings(designId, settings),
    onMutate: async (settings) => {
      await queryClient.cancelQueries({ queryKey: query.queryKey })
      const before = queryClient.getQueryData(query.queryKey)
      queryClient.setQueryData(query.queryKey, settings)
      return { before }
    },
    onError: (_error, _settings, kept) => queryClient.setQueryData(query.queryKey, kept?.before),
    onSettled: () => queryClient.invalidateQueries({ queryKey: query.queryKey }),
  })
  return {
    settings: data ?? defaultAccess,
    isRead: data !== undefined,
    hasFailed: isError,
    readAgain: refetch,
    saveSettings: saving.mutateAsync,
    saving: saving.isPending,
  }
}
