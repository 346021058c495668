import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import type { Place } from '~/modules/chat/messages/messagesData'

/** What the person has written for later and is not sent yet, the next one first. */
export const scheduledQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['scheduled-messages', workspaceId],
    queryFn: () =>
      fetchAllRows(() =>
        backendClient
          .from('chat_scheduled_messages')
          .select('id, channel_id, parent_id, content, attachments, scheduled_at, status, failure')
          .eq('workspace_id', workspaceId)
          .neq('status', 'sent')
          .order('scheduled_at')
          .order('id'),
      ),
    enabled: workspaceId !== '',
    staleTime: 5 * 60_000,
  })

export type ScheduledMessage = Awaited<ReturnType<NonNullable<ReturnType<typeof scheduledQuery>['queryFn']>>>[number]

export const isWrittenFor = ({ channel_id, parent_id }: ScheduledMessage, { channelId, parentId }: Place): boolean =>
  channel_id === channelId && parent_id === (parentId ?? null)
