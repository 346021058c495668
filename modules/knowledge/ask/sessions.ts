import { queryOptions } from '@tanstack/react-query'
import type { AskMessage } from '~/packages/core/ai/askMessages'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const chatAddress = '/intelligence/brain/chat'
export const sessionAddress = (id: string | null): string => (id ? `${chatAddress}?session=${id}` : chatAddress)

export type SavedSession = { id: string; messages: AskMessage[] }

/** The conversations of the person in this workspace, the latest first. */
export const sessionsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['ask-sessions', workspaceId, userId], () =>
    backendClient
      .from('ai_search_sessions')
      .select('id, name, updated_at')
      .eq('workspace_id', workspaceId)
      .order('updated_at', { ascending: false })
      .limit(500),
  )

/** One conversation, without the words of documents that are closed by now; null where it is gone. */
export const sessionQuery = (id: string) =>
  queryOptions({
    queryKey: ['ask-session', id],
    queryFn: async ({ signal }) => {
      const reading = backendClient.rpc('read_ai_messages', { p_session_id: id }).abortSignal(signal)
      const { data } = await reading.throwOnError()
      return data ? { id, messages: data as AskMessage[] } : null
    },
    enabled: id !== '',
    // What it says depends on what is closed to the person at this moment.
    staleTime: 0,
    refetchOnMount: 'always',
  })

export async function saveMessages(sessionId: string, messages: AskMessage[], removed: string[]): Promise<void> {
  const change = { p_session_id: sessionId, p_messages: messages, p_removed: removed }
  await backendClient.rpc('save_ai_messages', change).throwOnError()
}
