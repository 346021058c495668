import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** People who talk in a conversation now. */
export type OpenHuddle = { id: string; channelId: string; people: string[] }

export const huddlesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['chat-huddles', workspaceId],
    queryFn: async ({ signal }): Promise<OpenHuddle[]> => {
      const { data } = await backendClient
        .from('chat_huddles')
        .select('id, channel_id, present_ids')
        .eq('workspace_id', workspaceId)
        .is('ended_at', null)
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ id, channel_id, present_ids }) => ({ id, channelId: channel_id, people: present_ids }))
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
}

export const huddleAnchorOf = (attachments: readonly object[]): HuddleAnchor | undefined =>
  attachments.find((one): one is HuddleAnchor => 'kind' in one && one.kind === 'huddle')
