/*
 * Describes how the channels of one workspace are read and cached for administrators, and derives
 * the type of a row from that same query.
 */
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

/** The channels of a workspace, without conversations and the private channels of others. */
export const adminChannelsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['chat-admin-channels', workspaceId],
    // Names may repeat, so the id comes last to make the order unambiguous. Channels whose
    // is_archived is null stand with the active ones, ahead of the archived.
    queryFn: () =>
      fetchAllRows(() =>
        backendClient
          .from('chat_channels')
          .select('id, name, description, type, is_archived, is_default, member_count, created_at, created_by')
          .eq('workspace_id', workspaceId)
          .in('type', ['public', 'private'])
          .order('is_archived', { nullsFirst: true })
          .order('name')
          .order('id'),
      ),
    enabled: workspaceId !== '',
  })

/**
 * Follows the columns in select: one added or dropped there changes this type, too.
 */
export type AdminChannel = Awaited<ReturnType<NonNullable<ReturnType<typeof adminChannelsQuery>['queryFn']>>>[number]
