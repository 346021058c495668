/*
 * Reads huddles from the database in two ways: a query for those without an end, whose rows also
 * get a ring where one person calls another, and a paged query for those that are over.
 * huddleAnchorOf finds a huddle's data among the attachments of a message. Both query keys begin
 * with 'chat-huddles', so invalidating that prefix reaches both, and neither query runs before
 * there is a workspace id.
 */
import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { ChatChannel } from '~/modules/chat/channels/channel'

/** People who talk in a conversation now. */
export type OpenHuddle = {
  id: string
  channelId: string
  startedBy: string | null
  startedAt: string
  people: string[]
  /** Whom it calls: of two people the other one, until they have come or declined. */
  rings: { from: string; notFor: readonly string[]; declined: readonly string[] } | undefined
}

export const huddlesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['chat-huddles', workspaceId],
    queryFn: async ({ signal }): Promise<OpenHuddle[]> => {
      const { data } = await backendClient
        .from('chat_huddles')
        .select(
          'id, channel_id, present_ids, participant_ids, declined_ids, started_by, started_at, channel:chat_channels!inner(type, member_count)',
        )
        .eq('workspace_id', workspaceId)
        .is('ended_at', null)
        .abortSignal(signal)
        .throwOnError()
      return data.map(
        ({ id, channel_id, present_ids, started_by: from, started_at: startedAt, channel, ...others }) => {
          // The starter must still be present, so the huddle stops ringing once the caller has
          // left it.
          const isCall = from && channel.type === 'direct' && channel.member_count === 2 && present_ids.includes(from)
          // HuddleRing rings for a person who isn't in this list. Started by a, with participants
          // [a] and nobody declined, it is [a, a], so b is called; duplicates do no harm, as it is
          // only searched.
          const notFor = [from ?? '', ...others.participant_ids, ...others.declined_ids]
          // Whoever declined but came after all no longer counts as having declined.
          const declined = others.declined_ids.filter((one) => !others.participant_ids.includes(one))
          const rings = isCall ? { from, notFor, declined } : undefined
          return { id, channelId: channel_id, startedBy: from, startedAt, people: present_ids, rings }
        },
      )
    },
    enabled: workspaceId !== '',
  })

const pageSize = 50

/** Huddles that are over, the latest first, some at a time. */
export const pastHuddlesQuery = (workspaceId: string) =>
  infiniteQueryOptions({
    queryKey: ['chat-huddles', 'past', workspaceId],
    queryFn: async ({ pageParam, signal }) => {
      const page = { p_workspace_id: workspaceId, p_before: pageParam, p_limit: pageSize }
      const { data } = await backendClient.rpc('list_past_huddles', page).abortSignal(signal).throwOnError()
      return data.map((row) => ({ ...row, channel_type: row.channel_type as ChatChannel['type'] }))
    },
    initialPageParam: undefined as string | undefined,
    // A full page may have more behind it, so the start of its last row becomes p_before of the
    // next request. 49 rows end the list, while exactly 50 lead to one more request, which may
    // come back empty.
    getNextPageParam: (rows) => (rows.length === pageSize ? rows.at(-1)?.started_at : undefined),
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

/**
 * Gives the first attachment of kind 'huddle', or undefined for a message without one. Attachments
 * that have no kind at all are passed over.
 */
export const huddleAnchorOf = (attachments: readonly object[]): HuddleAnchor | undefined =>
  attachments.find((one): one is HuddleAnchor => 'kind' in one && one.kind === 'huddle')
