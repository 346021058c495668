import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

const columns =
  `id, phone_number, country_code, friendly_name, owner_user_id, route_kind, route_ring_group_id, greeting,
  kb_collection_id, voice_agent_id, is_active, is_call_enabled, is_sms_enabled, provider,
  provider_sid, number_mode, verification_status` as const

/** As many signs are read aloud before the caller has lost patience. */
export const longestGreeting = 400

export const managedNumbersQuery = (workspaceId: string) =>
  backendQuery(['managed-numbers', workspaceId], () =>
    backendClient.from('phone_numbers').select(columns).eq('workspace_id', workspaceId).order('phone_number'),
  )
export const useManagedNumbers = () => useQuery(managedNumbersQuery(useWorkspaceId()))

export type ManagedNumber = NonNullable<ReturnType<typeof useManagedNumbers>['data']>[number]

const settingsQuery = (numberId: string) =>
  backendQuery(['number-settings', numberId], () =>
    backendClient
      .from('phone_number_settings')
      .select(
        'voicemail_message, auto_sms_reply, sms_reply_message, owner_kind, owner_location_id, route_target_user_id, forward_to',
      )
      .eq('phone_number_id', numberId),
  )

/** What a number does besides ringing. */
export const useNumberSettings = (numberId: string) => {
  const { data } = useQuery(settingsQuery(numberId))
  return data?.[0]
}
export type NumberSettings = NonNullable<ReturnType<typeof useNumberSettings>>

type Changes = { id: string; records_calls?: boolean } & Partial<Omit<ManagedNumber, 'id'>> & Partial<NumberSettings>

/** All that shows who has which number. */
export const numberLists = [
  'managed-numbers',
  'number-settings',
  'call-phone-numbers',
  'user-assigned-phones',
  'agent-log',
]

/** Changes how a number is run. It shows at once, and is put back if the backend refuses. Without a title the caller tells of failures. */
export function useNumberChange(failureTitle?: string) {
  const queryClient = useQueryClient()
  const { queryKey } = managedNumbersQuery(useWorkspaceId())
  const refresh = () => Promise.all(numberLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
  return useMutation({
    mutationFn: async ({ id, ...changes }: Changes) =>
      backendClient.rpc('save_number_settings', { p_phone_number_id: id, p_changes: changes }).throwOnError(),
    onMutate: async ({ id, ...changes }) => {
      await queryClient.cancelQueries({ queryKey })
      const before = queryClient.getQueryData<ManagedNumber[]>(queryKey)?.find((row) => row.id === id)
      queryClient.setQueryData<ManagedNumber[]>(queryKey, (rows) =>
        rows?.map((row) => (row.id === id ? { ...row, ...changes } : row)),
      )
      return { before }
    },
    onError: (_error, _changes, kept) =>
      queryClient.setQueryData<ManagedNumber[]>(queryKey, (rows) =>
        rows?.map((row) => (row.id === kept?.before?.id ? kept.before : row)),
      ),
    onSettled: refresh,
    meta: failureTitle ? { failureTitle } : { tellsFailure: true },
  })
}

/** The folders from which a number can be asked. */
export const useKnowledgeFolders = () => {
  const workspaceId = useWorkspaceId()
  return useQuery(
    backendQuery(['number-knowledge', workspaceId], () =>
      backendClient
        .from('knowledge_folders')
        .select('id, name')
        .eq('workspace_id', workspaceId)
        .is('deleted_at', null)
        .not('exclude_from_ai', 'is', true)
        .order('name'),
    ),
  )
}

/** The places of the company, which can have numbers of their own. */
export const usePlaces = () => {
  const workspaceId = useWorkspaceId()
  return useQuery(
    backendQuery(['number-places', workspaceId], () =>
      backendClient.from('business_locations').select('id, name').eq('workspace_id', workspaceId).order('name'),
    ),
  )
}

/** The names of the places to which numbers belong, by number. */
export const usePlacesOfNumbers = () => {
  const workspaceId = useWorkspaceId()
  const { data = [] } = useQuery(
    backendQuery(['number-settings', workspaceId, 'places'], () =>
      backendClient
        .from('phone_number_settings')
        .select('phone_number_id, place:business_locations(name)')
        .match({ workspace_id: workspaceId, owner_kind: 'location' }),
    ),
  )
  return new Map(data.map(({ phone_number_id, place }) => [phone_number_id, place?.name ?? '']))
}

/** Whether customers reach the workspace by WhatsApp; that account has its own number there. */
export const useHasWhatsApp = (): boolean => {
  const workspaceId = useWorkspaceId()
  const { data = false } = useQuery(
    backendQuery(['support-channels', workspaceId, 'whatsapp'], () =>
      backendClient.rpc('has_whatsapp', { p_workspace_id: workspaceId }, { get: true }),
    ),
  )
  return data
}

/** The platform's numbers to which those that the workspace brought along send their calls on, by country. */
export const useForwardingNumbers = () => {
  const workspaceId = useWorkspaceId()
  const { data = [] } = useQuery(
    backendQuery(['platform-region-numbers', workspaceId, 'forwarding'], () =>
      backendClient
        .from('workspace_platform_numbers')
        .select('country_code, platform_inbound_number')
        .eq('workspace_id', workspaceId)
        .is('is_enabled', true)
        .not('platform_inbound_number', 'is', null),
    ),
  )
  return new Map(data.map((region) => [region.country_code, region.platform_inbound_number ?? '']))
}

/** Whether the calls of a number are recorded; undefined for one from which nobody calls. */
export const useRecords = (phoneNumber: string): boolean | undefined => {
  const workspaceId = useWorkspaceId()
  const { data } = useQuery(
    backendQuery(['call-phone-numbers', workspaceId, phoneNumber], () =>
      backendClient
        .from('user_phone_numbers')
        .select('records_calls')
        .match({ workspace_id: workspaceId, phone_number: phoneNumber }),
    ),
  )
  return data?.[0]?.records_calls
}
