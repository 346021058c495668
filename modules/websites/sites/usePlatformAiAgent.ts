import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** How the platform lets AI do one of its works; null where it has nothing to say about that. */
export function usePlatformAiAgent(agentKey: string) {
  return useQuery({
    queryKey: ['platform-ai-agent', agentKey],
    queryFn: async ({ signal }) => {
      const { data, error } = await backendClient
        .from('platform_ai_agents')
        .select()
        .eq('agent_key', agentKey)
        .eq('is_enabled', true)
        .abortSignal(signal)
        .maybeSingle()
      if (error) console.error('Error fetching platform agent:', error)
      return data
    },
    staleTime: 5 * 60_000,
  })
}
