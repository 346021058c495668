/*
 * Holds the queries behind the agent screens: agents, voices, venues and knowledge folders, each
 * tied to the current workspace. The workspace id is part of every query key, so switching
 * workspaces does not show cached rows of another one.
 */
import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'

export const voiceAgentsQuery = (workspaceId: string) =>
  backendQuery(['voice-agents-page', workspaceId], () =>
    backendClient
      .from('workspace_voice_agents')
      .select('id, name, description, config')
      .eq('workspace_id', workspaceId)
      .order('name'),
  )

export const useVoiceAgents = () => useQuery(voiceAgentsQuery(useWorkspaceId()))

/**
 * Taken from the columns that the query selects, so changing the `select` changes this type
 * wherever it is used.
 */
export type VoiceAgent = NonNullable<ReturnType<typeof useVoiceAgents>['data']>[number]

/** The voices of the service, and whether this copy has one. */
export function useVoices() {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: ['voices', workspaceId],
    // The voices count as fresh for 600,000 ms, which is ten minutes. A failed request is not
    // repeated, so its error shows at once.
    queryFn: () => callFunction('voice-agents', { action: 'voices', workspaceId }),
    staleTime: 600_000,
    retry: false,
  })
}

/** Where guests can book a table. */
export function useVenueChoices() {
  const workspaceId = useWorkspaceId()
  return useQuery(
    backendQuery(['venue-choices', workspaceId], () =>
      backendClient.from('epos_venues').select('id, name').eq('workspace_id', workspaceId).order('name'),
    ),
  )
}

/** The knowledge folders that the numbers of an agent use. */
export function useAgentKnowledgeFolders(agentId: string | undefined) {
  const workspaceId = useWorkspaceId()
  const { data = [] } = useQuery({
    queryKey: ['agent-knowledge', workspaceId, agentId],
    // Goes in two steps, from the agent's numbers to their folder ids and then to the folders. The
    // signal cancels either request when the query is no longer needed.
    queryFn: async ({ signal }) => {
      const numbers = backendClient.from('phone_numbers').select('kb_collection_id').eq('workspace_id', workspaceId)
      const { data: used } = await numbers
        .eq('voice_agent_id', agentId ?? '')
        .abortSignal(signal)
        .throwOnError()
      // Numbers without a folder fall out and shared folders count once: a, null, a, b becomes a,
      // b.
      const ids = [...new Set(used.flatMap(({ kb_collection_id }) => kb_collection_id ?? []))]
      // With no ids there is nothing to look up, so the second request is saved.
      if (ids.length === 0) return []
      const { data: folders } = await backendClient
        .from('knowledge_folders')
        .select('id, name')
        .in('id', ids)
        .abortSignal(signal)
        .throwOnError()
      return folders
    },
    enabled: workspaceId !== '' && agentId !== undefined,
  })
  return data
}
