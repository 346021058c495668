import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { foldersForAi } from '~/packages/core/knowledge/foldersForAi'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { useCaller } from '~/shared/records/useCaller'
import { sumStats, topQuestions } from './bots'

const day = 24 * 3600_000
/** Queries of bots, by what they read. */
export const botKeys = {
  list: 'ai.botList',
  sources: 'ai.botKbSources',
  stats: 'ai.botStatsSummary',
  days: 'ai.botDays',
  visitors: 'ai.botVisitors',
  questions: 'ai.botQuestions',
}

export function useAiBots() {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: [botKeys.list, workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('ai_bots')
        .select()
        .eq('workspace_id', workspaceId)
        .order('is_default', { ascending: false })
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })
}

/** What a bot answers from. */
export function useAiBotKnowledgeSources(botId: string | undefined) {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: [botKeys.sources, workspaceId, botId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('ai_bot_knowledge_sources')
        .select()
        .match({ workspace_id: workspaceId, bot_id: botId })
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '' && Boolean(botId),
  })
}

/** What happened in the chats of each bot, in so many days. */
export function useAiBotStatsSummary(days = 30) {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: [botKeys.stats, workspaceId, days],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('ai_bot_daily_stats')
        .select('bot_id, widget_opens, leads_captured, messages_sent, page_views')
        .eq('workspace_id', workspaceId)
        .gte('day', new Date(Date.now() - days * day).toISOString())
        .abortSignal(signal)
        .throwOnError()
      return sumStats(data)
    },
    enabled: workspaceId !== '',
  })
}

const dayText = (ago: number) => new Date(Date.now() - ago * day).toISOString().slice(0, 10)

/** The opened chats of each of the last 30 days, also of those without any. */
export const botDaysQuery = (botId: string) =>
  queryOptions({
    queryKey: [botKeys.days, botId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('ai_bot_daily_stats')
        .select('day, widget_opens')
        .eq('bot_id', botId)
        .gte('day', dayText(29))
        .abortSignal(signal)
        .throwOnError()
      const opens = new Map(data.map((one) => [one.day, one.widget_opens]))
      return Array.from({ length: 30 }, (_, index) => opens.get(dayText(29 - index)) ?? 0)
    },
  })

export const recentVisitorsQuery = (botId: string) =>
  queryOptions({
    queryKey: [botKeys.visitors, botId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('ai_bot_visitors')
        .select(
          'id, visitor_id, contact_name, contact_email, contact_id, page_views, first_seen_at, last_seen_at, last_page_url, country, city, utm_source',
        )
        .eq('bot_id', botId)
        .order('last_seen_at', { ascending: false })
        .limit(20)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })

export const topQuestionsQuery = (botId: string) =>
  queryOptions({
    queryKey: [botKeys.questions, botId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('ai_bot_events')
        .select('metadata')
        .match({ bot_id: botId, event_type: 'message_sent' })
        .gte('created_at', new Date(Date.now() - 30 * day).toISOString())
        .order('created_at', { ascending: false })
        .limit(500)
        .abortSignal(signal)
        .throwOnError()
      return topQuestions(data.map(({ metadata }) => metadata))
    },
  })

/** Folders of documents and of the wiki from which a bot may answer. */
export const botFoldersQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['kb-source-folders', 'bots', workspaceId],
    queryFn: async ({ signal }) => {
      const [{ data: wiki }, { data: documents }] = await Promise.all([
        backendClient
          .from('knowledge_folders')
          .select('id, name, parent_id, exclude_from_ai')
          .eq('workspace_id', workspaceId)
          .is('deleted_at', null)
          .order('name')
          .abortSignal(signal)
          .throwOnError(),
        backendClient
          .from('document_folders')
          .select('id, name')
          .eq('workspace_id', workspaceId)
          .order('name')
          .abortSignal(signal)
          .throwOnError(),
      ])
      return [
        ...foldersForAi(wiki).map(({ id, name }) => ({ id, name, kind: 'wiki' as const })),
        ...documents.map(({ id, name }) => ({ id, name, kind: 'documents' as const })),
      ]
    },
    enabled: workspaceId !== '',
  })

type Changes = Database['public']['Tables']['ai_bots']['Update']

export function useBotChanges() {
  const { t } = useTranslation('bots')
  const queryClient = useQueryClient()
  const caller = useCaller()
  const refresh = () =>
    Promise.all(
      [botKeys.list, botKeys.sources, 'kb-folder-bot-links'].map((key) =>
        queryClient.invalidateQueries({ queryKey: [key] }),
      ),
    )
  const createBot = useMutation({
    mutationFn: async ({ id, name, folders }: { id: string; name: string; folders: string[] }) => {
      const row = { id, name, workspace_id: caller().workspaceId }
      await backendClient.from('ai_bots').upsert(row).select('id').single().throwOnError()
      await backendClient.rpc('set_bot_folders', { p_bot_id: id, p_folder_ids: folders }).throwOnError()
    },
    onSettled: refresh,
    meta: { failureTitle: t('notCreated', 'The bot could not be created') },
  })
  const changeBot = useMutation({
    mutationFn: ({ id, ...changes }: Changes & { id: string }) => changeRow('ai_bots', id, changes),
    onSettled: refresh,
    meta: { failureTitle: t('notChanged', 'The bot could not be changed') },
  })
  const setFolders = useMutation({
    mutationFn: async ({ id, folders }: { id: string; folders: string[] }) => {
      await backendClient.rpc('set_bot_folders', { p_bot_id: id, p_folder_ids: folders }).throwOnError()
    },
    onSettled: refresh,
    meta: { failureTitle: t('notChanged', 'The bot could not be changed') },
  })
  const deleteBot = useMutation({
    mutationFn: (id: string) => deleteRow('ai_bots', id),
    onSettled: refresh,
    meta: { failureTitle: t('notDeleted', 'The bot could not be deleted') },
  })
  return { createBot, changeBot, setFolders, deleteBot }
}
