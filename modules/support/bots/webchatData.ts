/*
 * Reads and changes what belongs to the website chat: the settings of the workspace, the count of
 * today's chats and a single conversation. The query factories return options with a key, and the
 * two hooks bundle mutations that afterwards invalidate or patch those keys, so screens follow
 * without reloading. Settings live under one key per workspace, while conversations share the
 * prefix liveTalksKey. Mutations with their own onError carry tellsFailure in their meta, and
 * those without one carry a failureTitle instead.
 */
import { queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { liveTalksKey, ofChat } from '~/shared/talks/useLiveCommsFeed'
import type { LiveChat } from '~/shared/talks/webchat'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { originsIn } from './bots'

/**
 * Shared by the query and by refresh in useWebchatSettings; if the two differed, saved settings
 * would stay stale on screen.
 */
const securityKey = 'webchat-security'

/** Who may show the chat, and how it greets. */
export const webchatSecurityQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: [securityKey, workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workspaces')
        .select('webchat_allowed_origins, webchat_welcome_message, webchat_site_token, is_on:settings->webchat->is_on')
        .eq('id', workspaceId)
        .abortSignal(signal)
        .single()
        .throwOnError()
      // The chat counts as on unless the setting is exactly false. A workspace that has not stored
      // the setting yields null here, and null !== false gives true.
      return { ...data, is_on: data.is_on !== false }
    },
    enabled: workspaceId !== '',
  })

/** Chats since the last midnight here, and those that the AI leads alone. */
export const todaysChatsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['webchat-today', workspaceId],
    queryFn: async ({ signal }) => {
      // Midnight is taken in the time zone of the browser and then written in UTC. For somebody
      // two hours ahead of UTC, the day starts at 22:00 UTC of the day before.
      const midnight = new Date(new Date().setHours(0, 0, 0, 0)).toISOString()
      // Builds a new request on each call, because filters are added to the request itself: with a
      // shared one, the filter on ai_handled would also narrow the total. With head set, only the
      // count comes back and no rows.
      const count = () =>
        backendClient
          .from('hub_communication_logs')
          .select('id', { count: 'exact', head: true })
          .match({ workspace_id: workspaceId, type: 'webchat' })
          .gte('created_at', midnight)
          .abortSignal(signal)
      // Both counts run side by side, and a failure of either one fails the whole query.
      const [all, byAi] = await Promise.all([count().throwOnError(), count().eq('ai_handled', true).throwOnError()])
      return { todayChats: all.count ?? 0, aiHandled: byAi.count ?? 0 }
    },
    enabled: workspaceId !== '',
  })

/** One conversation, also after it has ended: a notice leads to it. */
export const chatQuery = (id: string) =>
  queryOptions({
    queryKey: [liveTalksKey, 'one', id],
    // maybeSingle gives null when no row fits, where single would raise an error. An unknown id,
    // or one of another type than webchat, therefore ends as null.
    queryFn: async ({ signal }): Promise<LiveChat | null> => {
      const { data } = await backendClient
        .from('hub_communication_logs')
        .select(ofChat)
        .match({ id, type: 'webchat' })
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
    enabled: id !== '',
  })

/**
 * 16 random bytes become 32 hexadecimal characters. The padding keeps the length fixed: byte 10 is
 * written "0a" and not "a".
 */
const randomToken = () =>
  [...crypto.getRandomValues(new Uint8Array(16))].map((byte) => byte.toString(16).padStart(2, '0')).join('')

/** What administrators decide about the chat on their website. */
export function useWebchatSettings() {
  const { t } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const refresh = () => queryClient.invalidateQueries({ queryKey: [securityKey, workspaceId] })
  // The id contains the title, so different messages have different ids, while a repeated message
  // keeps its own.
  const tell = (title: string, kind?: 'error') => showToast({ id: `webchat ${title}`, title, kind })
  // Writes only the columns handed in. An update that touches no row is no error by itself; asking
  // for the id with single() makes it one, so that onError runs instead of a false success
  // message.
  const write = async (columns: {
    webchat_allowed_origins?: string[]
    webchat_welcome_message?: string
    webchat_site_token?: string
  }) => {
    // Without the right no row comes back.
    await backendClient.from('workspaces').update(columns).eq('id', workspaceId).select('id').single().throwOnError()
  }
  const saveOrigins = useMutation({
    mutationFn: (typed: string) => write({ webchat_allowed_origins: originsIn(typed) }),
    // Waiting for refresh keeps the mutation pending until the settings on screen have been
    // fetched again, and only then is success announced.
    onSuccess: async () => {
      await refresh()
      tell(t('webchat.toast.originsSaved', 'Allowed origins saved'))
    },
    onError: () => tell(t('webchat.toast.originsSaveFailed', 'Failed to save allowed origins'), 'error'),
    meta: { tellsFailure: true },
  })
  const saveWelcome = useMutation({
    mutationFn: (text: string) => write({ webchat_welcome_message: text }),
    onSuccess: async () => {
      await refresh()
      tell(t('webchat.toast.welcomeSaved', 'Welcome message saved'))
    },
    onError: () => tell(t('webchat.toast.welcomeSaveFailed', 'Failed to save welcome message'), 'error'),
    meta: { tellsFailure: true },
  })
  const generateToken = useMutation({
    mutationFn: async () => {
      const token = randomToken()
      await write({ webchat_site_token: token })
      return token
    },
    // The token is already known here, so it is put into the cache without another fetch. If the
    // settings have not been loaded yet, known is undefined, and returning that leaves the cache
    // untouched.
    onSuccess: (webchat_site_token) => {
      queryClient.setQueryData(
        webchatSecurityQuery(workspaceId).queryKey,
        (known) => known && { ...known, webchat_site_token },
      )
      tell(t('webchat.toast.tokenGenerated', 'Site token generated'))
    },
    onError: () => tell(t('webchat.toast.tokenGenerateFailed', 'Failed to generate token'), 'error'),
    meta: { tellsFailure: true },
  })
  // Sends just the one nested setting as a patch. The settings are fetched again after a failure
  // too, so the switch falls back to what is stored.
  const switchChat = useMutation({
    mutationFn: async (is_on: boolean) => {
      await backendClient
        .rpc('patch_workspace_settings', { p_workspace_id: workspaceId, p_patch: { webchat: { is_on } } })
        .throwOnError()
    },
    onSettled: refresh,
    meta: { failureTitle: t('webchat.notSwitched', 'The chat could not be switched') },
  })
  return { saveOrigins, saveWelcome, generateToken, switchChat }
}

/** What one does in the chat of a visitor. */
export function useLiveChat(id: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  // The key is a prefix, so this also reaches the single conversation of chatQuery.
  const refresh = () => queryClient.invalidateQueries({ queryKey: [liveTalksKey] })
  const body = { communicationId: id, workspaceId }
  // The field in which one goes on writing lies below.
  const tell = (title: string) => showToast({ id: 'web chat', title, duration: 1500 })
  const takeOver = useMutation({
    mutationFn: () => callFunction('human-takeover', body),
    onSuccess: () => tell(t('webchat.toast.takenOver', 'You have taken over this conversation')),
    // A message containing "409" or "Already" means that a colleague was faster and gets its own
    // wording. Any other message is shown as it is, and the fixed text serves only when the
    // message is empty. The refresh that follows also runs in this case, so the chat then shows
    // who leads it.
    onError: ({ message }) => {
      const isTaken = /409|Already/.test(message)
      const taken = t('webchat.toast.alreadyTakenOver', 'Already taken over by another agent')
      const title = isTaken ? taken : message || t('webchat.toast.takeOverFailed', 'Failed to take over chat')
      showToast({ kind: 'error', title })
    },
    onSettled: refresh,
    meta: { tellsFailure: true },
  })
  const resume = useMutation({
    mutationFn: () => callFunction('ai-resume', body),
    onSettled: refresh,
    meta: { failureTitle: t('webchat.notResumed', 'The chat could not be handed back') },
  })
  const reply = useMutation({
    mutationFn: async (text: string) => {
      await backendClient.rpc('append_agent_reply', { p_id: id, p_text: text }).throwOnError()
    },
    onSuccess: async () => {
      await refresh()
      tell(t('mail.replySent', 'Reply sent'))
    },
    onError: () => showToast({ kind: 'error', title: t('webchat.toast.replyFailed', 'Failed to send reply') }),
    meta: { tellsFailure: true },
  })
  return { takeOver, resume, reply }
}
