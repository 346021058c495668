import {
  infiniteQueryOptions,
  keepPreviousData,
  queryOptions,
  useMutation,
  useQueryClient,
} from '@tanstack/react-query'
import { liveTalksKey } from '~/shared/talks/useLiveCommsFeed'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { errorMessageOf } from '~/packages/db/backendError'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import { changeRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import { searchedText, smsLogToMessage, socialMessageToMessage } from './texts'

export const threadsOnPage = 20

/** Queries of texts, by what they read. */
const keys = {
  threads: 'aiText.threads',
  one: 'aiText.thread',
  messages: 'aiText.messages',
  social: 'aiText.social',
  today: 'aiText.today',
  numbers: 'aiText.numbers',
}

const ofThread =
  `id, external_number, last_message_at, last_message_preview, is_archived, ai_enabled, taken_over_by, wants_person,
  contact:hub_contacts(id, full_name), number:phone_numbers(id, phone_number, friendly_name, is_sms_enabled)` as const

/** A page of conversations, the latest first. The search also finds those that were put away. */
export const textThreadsQuery = (workspaceId: string, search: string, page: number) =>
  queryOptions({
    queryKey: [keys.threads, workspaceId, search, page],
    queryFn: async ({ signal }) => {
      const wanted = { p_workspace_id: workspaceId, p_search: searchedText(search) }
      const found = search
        ? backendClient.rpc('search_texts', wanted, { get: true, count: 'exact' }).select(ofThread)
        : backendClient
            .from('sms_threads')
            .select(ofThread, { count: 'exact' })
            .match({ workspace_id: workspaceId, is_archived: false })
      const { data, count } = await rememberShown([keys.threads], found)
        .order('last_message_at', { ascending: false })
        .order('id')
        .range(page * threadsOnPage, (page + 1) * threadsOnPage - 1)
        .abortSignal(signal)
        .throwOnError()
      return { threads: data, count: count ?? 0 }
    },
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })
export type TextThread = AnswerOf<typeof textThreadsQuery>['threads'][number]

export const textThreadQuery = (id: string) =>
  backendQuery([keys.one, id], () => backendClient.from('sms_threads').select(ofThread).eq('id', id))

const messagesAtOnce = 50

/** What was written in a conversation, the latest first. */
export const textMessagesQuery = (threadId: string) =>
  infiniteQueryOptions({
    queryKey: [keys.messages, threadId],
    queryFn: async ({ signal, pageParam }) => {
      const { data } = await backendClient
        .from('hub_communication_logs')
        .select(
          'id, direction, from_number, to_number, transcript, created_at, created_by, status, ai_handled, kb_source_id, metadata',
        )
        .match({ thread_id: threadId, type: 'sms' })
        .order('created_at', { ascending: false })
        .order('id')
        .range(pageParam, pageParam + messagesAtOnce - 1)
        .abortSignal(signal)
        .throwOnError()
      return data.map((log) => smsLogToMessage(log, threadId))
    },
    initialPageParam: 0,
    getNextPageParam: (last, pages) => (last.length === messagesAtOnce ? pages.length * messagesAtOnce : undefined),
  })

/** Conversations on the services where customers write. Each is a ticket there, which keeps who answers it. */
export const socialTalksQuery = (workspaceId: string) =>
  backendQuery([keys.social, workspaceId], () =>
    backendClient
      .from('hub_support_tickets')
      .select('id, subject, channel, customer_name, status, updated_at, sender:custom_fields->>social_sender_id')
      .eq('workspace_id', workspaceId)
      .in('channel', ['whatsapp', 'instagram', 'messenger'])
      .order('updated_at', { ascending: false })
      .limit(threadsOnPage),
  )
export type SocialTalk = AnswerOf<typeof socialTalksQuery>[number]

export const socialMessagesQuery = (workspaceId: string, { id, channel, sender }: SocialTalk) =>
  queryOptions({
    queryKey: [keys.social, workspaceId, channel, sender],
    queryFn: async ({ signal }) => {
      const name = JSON.stringify(sender)
      const { data } = await backendClient
        .from('hub_social_messages')
        .select(
          'id, platform, direction, sender_id, recipient_id, message_text, media_urls, sent_at, created_at, status, ai_handled, author_kind, author_user_id, kb_source_id',
        )
        .match({ workspace_id: workspaceId, platform: channel })
        .or(`sender_id.eq.${name},recipient_id.eq.${name}`)
        .order('sent_at', { ascending: false })
        .limit(200)
        .abortSignal(signal)
        .throwOnError()
      return data.map((message) => socialMessageToMessage(message, id))
    },
  })

/** Texts since the last midnight here. */
export const todaysTextsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: [keys.today, workspaceId],
    queryFn: async ({ signal }) => {
      const midnight = new Date(new Date().setHours(0, 0, 0, 0)).toISOString()
      const count = async (more: { ai_handled?: boolean; direction?: string }) => {
        const { count: found } = await backendClient
          .from('hub_communication_logs')
          .select('id', { count: 'exact', head: true })
          .match({ workspace_id: workspaceId, type: 'sms', ...more })
          .gte('created_at', midnight)
          .abortSignal(signal)
          .throwOnError()
        return found ?? 0
      }
      const [total, aiHandled, inbound, outbound] = await Promise.all([
        count({}),
        count({ ai_handled: true }),
        count({ direction: 'inbound' }),
        count({ direction: 'outbound' }),
      ])
      return { total, aiHandled, inbound, outbound }
    },
    enabled: workspaceId !== '',
  })

/** Texts to numbers that the workspace has elsewhere never come here. */
export const textNumbersQuery = (workspaceId: string) =>
  backendQuery([keys.numbers, workspaceId], () =>
    backendClient
      .from('phone_numbers')
      .select('id, phone_number, friendly_name, is_sms_enabled, kb_collection_id')
      .eq('workspace_id', workspaceId)
      .not('is_active', 'is', false)
      .or('provider.is.null,provider.neq.external')
      .order('created_at', { ascending: false })
      .order('id'),
  )

export function useTextNumberSwitch() {
  const { t } = useTranslation('texts')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: ({ id, isOn }: { id: string; isOn: boolean }) =>
      changeRow('phone_numbers', id, { is_sms_enabled: isOn }),
    onSettled: () => queryClient.invalidateQueries({ queryKey: [keys.numbers] }),
    meta: { failureTitle: t('numberNotChanged', 'The number could not be changed') },
  })
}

/** What one does in a conversation by text. Texts are named by the latest of them. */
export function useTextThread(thread: TextThread, latestId: string | undefined) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const refresh = () =>
    Promise.all(
      [keys.threads, keys.one, keys.messages, keys.today, liveTalksKey].map((key) =>
        queryClient.invalidateQueries({ queryKey: [key] }),
      ),
    )
  const tell = (title: string, kind?: 'error', text?: string) =>
    showToast({ id: 'text thread', title, kind, text, ...(!kind && { duration: 1500 }) })
  const lead = async (name: 'human-takeover' | 'ai-resume') => {
    if (!latestId) throw new Error(t('sms.toast.noLogFound', 'No SMS log found for this thread'))
    await callFunction(name, { communicationId: latestId, workspaceId })
  }
  const takeOver = useMutation({
    mutationFn: () => lead('human-takeover'),
    onSuccess: () => tell(t('sms.toast.takenOver', 'You have taken over this conversation')),
    onError: (error) =>
      tell(errorMessageOf(error) || t('sms.toast.takeOverFailed', 'Failed to take over conversation'), 'error'),
    onSettled: refresh,
    meta: { tellsFailure: true },
  })
  const release = useMutation({
    mutationFn: () => lead('ai-resume'),
    onSuccess: () => tell(t('webchat.toast.aiResumed', 'AI has resumed control')),
    onError: (error) => tell(t('sms.toast.releaseFailed', 'Failed to release to AI'), 'error', errorMessageOf(error)),
    onSettled: refresh,
    meta: { tellsFailure: true },
  })
  const reply = useMutation({
    mutationFn: async ({ id, text }: { id: string; text: string }) => {
      const { number, external_number: to } = thread
      if (!number) throw new Error(t('sms.toast.noSenderNumber', 'No sender number available'))
      await callFunction('twilio-send-sms', { id, phoneNumberId: number.id, to, body: text })
    },
    onSuccess: () => tell(t('mail.replySent', 'Reply sent')),
    onError: (error) => tell(t('sms.toast.replyFailed', 'Failed to send reply'), 'error', errorMessageOf(error)),
    onSettled: refresh,
    meta: { tellsFailure: true },
  })
  const archive = useMutation({
    mutationFn: (is_archived: boolean) => changeRow('sms_threads', thread.id, { is_archived }),
    onSettled: refresh,
    meta: { failureTitle: t('sms.notArchived', 'The conversation could not be put away') },
  })
  return { takeOver, release, reply, archive }
}

/** Answers on the service where the customer wrote. */
export function useSocialReply(ticketId: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: (answer: { replyId: string; message: string }) =>
      callFunction('support-social-reply', { ticketId, ...answer }),
    onSuccess: () => showToast({ id: 'text thread', title: t('mail.replySent', 'Reply sent'), duration: 1500 }),
    onSettled: () => queryClient.invalidateQueries({ queryKey: [keys.social] }),
    meta: { failureTitle: t('sms.toast.replyFailed', 'Failed to send reply') },
  })
}
