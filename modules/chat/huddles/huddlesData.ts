import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** People who talk in a conversation now. */
export type OpenHuddle = {
  id: string
  channelId: string
  people: string[]
  /** Whom it calls: of two people the other one, until they have come or declined. */
  rings: { from: string; notFor: readonly string[] } | undefined
}

export const huddlesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['chat-huddles', workspaceId],
    queryFn: async ({ signal }): Promise<OpenHuddle[]> => {
      const { data } = await backendClient
        .from('chat_huddles')
        .select(
          'id, channel_id, present_ids, participant_ids, declined_ids, started_by, channel:chat_channels!inner(type, member_count)',
        )
        .eq('workspace_id', workspaceId)
        .is('ended_at', null)
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ id, channel_id, present_ids, started_by: from, channel, ...others }) => {
        const isCall = from && channel.type === 'direct' && channel.member_count === 2 && present_ids.includes(from)
        const notFor = [from ?? '', ...others.participant_ids, ...others.declined_ids]
        return { id, channelId: channel_id, people: present_ids, rings: isCall ? { from, notFor } : undefined }
      })
    },
    enabled: workspaceId !== '',
  })

/** What the message of a huddle says of it. The database keeps it. */
export type HuddleAnchor = {
  kind: 'huddle'
  huddleId: string
  status: 'active' | 'ended'
  startedAt: string
  endedAt?: string
  durationSecs?: number
  /** The other one of two people never came. */
  isMissed?: boolean
}

export const huddleAnchorOf = (attachments: readonly object[]): HuddleAnchor | undefined =>
  attachments.find((one): one is HuddleAnchor => 'kind' in one && one.kind === 'huddle')
