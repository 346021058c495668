import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { translations } from '~/packages/core/translations'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

type Tables = Database['public']['Tables']
export type TelecomRegion = Tables['platform_telecom_regions']['Row']
export type PlatformNumber = Pick<
  Tables['workspace_platform_numbers']['Row'],
  | 'id'
  | 'country_code'
  | 'country_name'
  | 'country_emoji'
  | 'phone_prefix'
  | 'platform_inbound_number'
  | 'default_sender_number'
  | 'is_enabled'
>

const noRegions: TelecomRegion[] = []
const noNumbers: PlatformNumber[] = []

/** The countries in which the platform has telephone numbers, and those that are still to come. */
export function useTelecomRegions() {
  const query = useQuery({
    queryKey: ['telecom', 'regions'],
    queryFn: async ({ signal }) => {
      const rows = backendClient.from('platform_telecom_regions').select().order('country_name')
      return (await rows.abortSignal(signal).throwOnError()).data
    },
    staleTime: 300_000,
  })
  const { data: regions = noRegions, isLoading, error, refetch } = query
  return {
    regions,
    enabledRegions: regions.filter(({ is_enabled }) => is_enabled),
    comingSoonRegions: regions.filter(({ is_enabled }) => !is_enabled),
    isLoading,
    error,
    refetch,
  }
}

type Interest = Omit<Tables['phone_region_interest']['Insert'], 'user_id'>

/** Tells the platform that somebody waits for numbers of a country. */
export function useSubmitRegionInterest() {
  const queryClient = useQueryClient()
  const submitInterest = useMutation({
    mutationFn: async (fields: Interest) => {
      const { data } = await backendClient.auth.getUser()
      if (!data.user) throw new Error('Not authenticated')
      await backendClient
        .from('phone_region_interest')
        .insert({ ...fields, user_id: data.user.id })
        .throwOnError()
    },
    meta: { failureTitle: translations.t('common:telecom.interestNotSent', 'Your interest could not be sent') },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['telecom', 'region-interests'] }),
  })
  return { submitInterest }
}

/** The numbers of the platform that the workspace may use. */
export function usePlatformRegionNumbers() {
  const workspaceId = useWorkspaceId()
  const query = useQuery({
    queryKey: ['platform-region-numbers', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workspace_platform_numbers')
        .select(
          'id, country_code, country_name, country_emoji, phone_prefix, platform_inbound_number, default_sender_number, is_enabled',
        )
        .eq('workspace_id', workspaceId)
        .eq('is_enabled', true)
        .not('platform_inbound_number', 'is', null)
        .order('country_name')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })
  const { data: platformNumbers = noNumbers, isLoading, isError, error, refetch } = query
  return { platformNumbers, isLoading, isError, error, refetch }
}
