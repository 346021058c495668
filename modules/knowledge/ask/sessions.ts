import { keepPreviousData, queryOptions } from '@tanstack/react-query'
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

/** One conversation; null where it is gone. */
export const sessionQuery = (id: string) =>
  queryOptions({
    queryKey: ['ask-session', id],
    queryFn: async ({ signal }) => {
      const reading = backendClient.from('ai_search_sessions').select('id, messages').eq('id', id).abortSignal(signal)
      const { data } = await reading.throwOnError().overrideTypes<SavedSession[], { merge: false }>()
      return data[0] ?? null
    },
    enabled: id !== '',
  })

/** Of the documents that answers drew on, those that are closed to the person now. */
export const closedSourcesQuery = (documentIds: string[]) =>
  queryOptions({
    queryKey: ['ask-closed-sources', documentIds.join(' ')],
    queryFn: async ({ signal }) => {
      const reading = backendClient.from('rag_indexed_documents').select('id').in('id', documentIds)
      const { data } = await reading.abortSignal(signal).throwOnError()
      const open = new Set(data.map(({ id }) => id))
      return new Set(documentIds.filter((id) => !open.has(id)))
    },
    enabled: documentIds.length > 0,
    // What a new answer adds was found a moment ago.
    placeholderData: keepPreviousData,
    structuralSharing: false,
  })

export async function saveMessages(sessionId: string, messages: AskMessage[], removed: string[]): Promise<void> {
  const change = { p_session_id: sessionId, p_messages: messages, p_removed: removed }
  await backendClient.rpc('save_ai_messages', change).throwOnError()
}
