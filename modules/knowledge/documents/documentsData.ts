import { queryOptions } from '@tanstack/react-query'
import { recordingAddress } from '~/modules/meetings/services/recordingAddress'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import { omnarFetch } from '~/packages/db/omnarFetch'
import { inOrder, isInProgress, type KnowledgeDocument, type KnowledgeDocumentPage } from './documents'

/** A page of the wiki and a recording open as such: they have no file to look at. */
export const ownHref = ({ entity_type, entity_id }: Pick<KnowledgeDocument, 'entity_type' | 'entity_id'>) =>
  entity_type === 'knowledge_page'
    ? `/knowledge/${entity_id}`
    : entity_type === 'transcription'
      ? recordingAddress(entity_id)
      : undefined

/** A document by the thing that it stands for, as the service knows it. */
export const idOf = ({ entity_id, id }: Pick<KnowledgeDocument, 'entity_id' | 'id'>): string => entity_id || id

type Answer = { error?: string; code?: string }

/** Asks the service of documents. What it refuses is thrown in its own words. */
export async function askDocuments(
  method: 'GET' | 'PUT' | 'DELETE',
  workspaceId: string,
  query: Record<string, string | undefined>,
  signal?: AbortSignal,
): Promise<Response> {
  const sent = Object.entries(query).filter((pair): pair is [string, string] => pair[1] !== undefined)
  const search = new URLSearchParams([['workspaceId', workspaceId], ...sent])
  return omnarFetch(`knowledge-documents?${search}`, { method, tenantId: workspaceId, signal })
}

export async function changeDocument(
  method: 'PUT' | 'DELETE',
  workspaceId: string,
  documentId: string,
  change: Record<string, string> = {},
  otherwise = 'Failed',
): Promise<void> {
  const answer = await askDocuments(method, workspaceId, { documentId, ...change })
  if (answer.ok) return
  const { error }: Answer = await answer.json().catch(() => ({}))
  throw new Error(error || otherwise)
}

type Wanted = {
  folderId?: string
  documentId?: string
  search?: string
  page: number
  limit: number
  signal?: AbortSignal
}

export async function fetchKnowledgeDocuments(workspaceId: string, wanted: Wanted): Promise<KnowledgeDocumentPage> {
  if (!workspaceId || workspaceId === 'undefined' || workspaceId === 'null') throw new Error('workspaceId not ready')
  const { folderId, documentId, search, page, limit, signal } = wanted
  const query = { folderId, documentId, search: search || undefined, page: String(page), limit: String(limit) }
  const answer = await askDocuments('GET', workspaceId, { ...query, _t: String(Date.now()) }, signal)
  const told: Partial<KnowledgeDocumentPage> & Answer = await answer.json().catch(() => ({}))
  if (!answer.ok) {
    const isOff = told.code === 'HUB_AI_NOT_ENABLED' || told.code === 'HUB_AI_PROVISION_FAILED'
    throw new Error(
      told.error || (isOff ? 'Knowledge Base is not available — please try again.' : 'Failed to load documents'),
    )
  }
  const {
    documents = [],
    can_add = false,
    can_share = false,
    totalCount = 0,
    page: shown = 1,
    limit: most = limit,
    totalPages = 1,
  } = told
  return { documents, can_add, can_share, totalCount, page: shown, limit: most, totalPages }
}

export const pageSize = 50
const seconds = 1000

/** One page of a folder; without one, of all that there is. Looked at again while anything in it is still being read. */
export function folderDocumentsQuery(workspaceId: string, folderId: string | undefined, page: number, search: string) {
  return queryOptions({
    queryKey: ['kb-folder-docs', workspaceId, folderId ?? 'root', page, search],
    queryFn: ({ signal, queryKey }) => {
      const read = fetchKnowledgeDocuments(workspaceId, { folderId, search, page, limit: pageSize, signal })
      return page === 1 && !search
        ? keepForOffline(`kb-documents:${workspaceId}:${folderId ?? 'root'}`, queryKey, read)
        : read
    },
    enabled: workspaceId !== '',
    staleTime: 5 * seconds,
    gcTime: 300 * seconds,
    refetchOnWindowFocus: true,
    // The page before stays until the next one is here. Documents of another folder would pass for those of this one.
    placeholderData: (before, query) => (query?.queryKey[2] === (folderId ?? 'root') ? before : undefined),
    select: (found) => ({ ...found, documents: inOrder(found.documents) }),
    refetchInterval: ({ state }) =>
      state.data?.documents.some((document) => isInProgress(document, Date.now())) ? 4 * seconds : false,
  })
}

/** One document, for whoever opens it by its address. Null where there is none that this person may open. */
export const documentQuery = (workspaceId: string, documentId: string) =>
  queryOptions({
    queryKey: ['rag-document-status', workspaceId, documentId],
    queryFn: async ({ signal }) => {
      const found = await fetchKnowledgeDocuments(workspaceId, { documentId, page: 1, limit: 1, signal })
      return found.documents[0] ?? null
    },
    enabled: workspaceId !== '',
    staleTime: 30 * seconds,
  })

export type BotLink = { botId: string; botName: string }

/** Which assistants answer from a folder. */
export const folderBotLinksQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['kb-folder-bot-links', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('ai_bot_knowledge_sources')
        .select('reference_id, bot_id, bot:ai_bots(name)')
        .match({ workspace_id: workspaceId, source_type: 'kb_folder' })
        .not('reference_id', 'is', null)
        .abortSignal(signal)
        .throwOnError()
      const links = new Map<string, BotLink[]>()
      for (const { reference_id: folder, bot_id: botId, bot } of data) {
        if (!folder || !botId) continue
        const known = links.get(folder) ?? []
        if (!known.some((link) => link.botId === botId)) known.push({ botId, botName: bot?.name || 'AI bot' })
        links.set(folder, known)
      }
      return links
    },
    enabled: workspaceId !== '',
    staleTime: 60 * seconds,
  })

/** Everything that shows documents. */
export const documentLists = ['kb-folder-docs', 'knowledge-documents', 'hub-ai-doc-count', 'rag-document-status']
