import { queryOptions } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { changeRow } from '~/shared/records/changeRow'
import type { ChatChannel } from './channel'

type Row = { type: string; settings: unknown; people: string[] | null; role: string | null }

const channelOf = <Columns extends Row>(row: Columns) => ({
  ...row,
  type: row.type as ChatChannel['type'],
  settings: Object(row.settings ?? {}) as ChatChannel['settings'],
  people: row.people ?? [],
})

async function readChannels(workspaceId: string): Promise<ChatChannel[]> {
  const { data } = await backendClient.rpc('list_chat_channels', { p_workspace_id: workspaceId }).throwOnError()
  return data.map(channelOf)
}

/** The channels and conversations that the person is in. */
export const channelsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['chat-channels', workspaceId],
    queryFn: ({ queryKey }) => keepForOffline(`chat-channels:${workspaceId}`, queryKey, readChannels(workspaceId)),
    staleTime: 5 * 60_000,
  })

/** A channel that is archived, or that the person only looks into. Null where there is none for them, whatever the reason. */
export async function fetchOpenChannel(channelId: string, userId: string): Promise<ChatChannel | null> {
  const rows = backendClient.from('chat_channels').select('*, own:chat_channel_members(role)').eq('own.user_id', userId)
  const { data } = await rows.eq('id', channelId).maybeSingle().throwOnError()
  if (!data) return null
  const { own, ...channel } = data
  const nothing = { notification_preference: '', is_muted: false, is_starred: false, hidden_at: '', last_read_at: '' }
  const role = own[0] ? (own[0].role ?? 'member') : null
  const members = channel.type === 'direct' ? await fetchChannelMembers(channelId) : []
  const people = members.map(({ user_id }) => user_id)
  return channelOf({ ...channel, ...nothing, role, people } as unknown as ChatChannel)
}

/** Channels that the person may open, also those that are archived. */
async function fetchPublicChannels(workspaceId: string) {
  const rows = () =>
    backendClient
      .from('chat_channels')
      .select('id, name, topic, description, member_count, is_archived')
      .eq('workspace_id', workspaceId)
      .or('type.eq.public,and(type.eq.private,is_archived.is.true)')
      .order('is_archived', { nullsFirst: true })
      .order('name')
      .order('id')
  return fetchAllRows(rows)
}

export const publicChannelsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['chat-public-channels', workspaceId],
    queryFn: () => fetchPublicChannels(workspaceId),
  })

export async function fetchChannelMembers(channelId: string) {
  const rows = () =>
    backendClient.from('chat_channel_members').select('id, user_id, role').eq('channel_id', channelId).order('id')
  return fetchAllRows(rows)
}

export const channelMembersQuery = ({ id, member_count }: Pick<ChatChannel, 'id' | 'member_count'>) =>
  queryOptions({ queryKey: ['chat-channel-members', id, member_count], queryFn: () => fetchChannelMembers(id) })

async function fetchPastMembers(channelId: string) {
  const rows = () =>
    backendClient.from('chat_past_members').select('id, user_id').eq('channel_id', channelId).order('id')
  return (await fetchAllRows(rows)).map(({ user_id }) => ({ user_id, role: null }))
}

/** Who has left it, and who of them came back. */
export const pastMembersQuery = ({ id, member_count }: Pick<ChatChannel, 'id' | 'member_count'>) =>
  queryOptions({ queryKey: ['chat-channel-members', id, member_count, 'past'], queryFn: () => fetchPastMembers(id) })

export async function createChannel(values: {
  id: string
  workspaceId: string
  name: string
  description: string
  type: 'public' | 'private'
  people: string[]
}): Promise<string> {
  const { id, workspaceId, name, description, type, people } = values
  const asked = { p_id: id, p_workspace_id: workspaceId, p_name: name, p_description: description }
  const { data } = await backendClient
    .rpc('create_chat_channel', { ...asked, p_type: type, p_member_ids: people })
    .throwOnError()
  return data
}

/** The conversation of exactly these people, which they may have had before. That of more than two can have a name. */
export async function createDirectMessage(workspaceId: string, people: string[], groupName = ''): Promise<string> {
  const asked = { p_workspace_id: workspaceId, p_user_ids: people, ...(groupName.trim() && { p_name: groupName }) }
  return (await backendClient.rpc('create_or_get_dm_channel', asked).throwOnError()).data
}

export async function addMembers(workspaceId: string, channelId: string, people: string[]): Promise<void> {
  const rows = people.map((user_id) => ({ workspace_id: workspaceId, channel_id: channelId, user_id }))
  const added = { onConflict: 'channel_id,user_id', ignoreDuplicates: true }
  await backendClient.from('chat_channel_members').upsert(rows, added).throwOnError()
}

export async function removeMember(channelId: string, userId: string): Promise<void> {
  const rows = backendClient.from('chat_channel_members').delete().match({ channel_id: channelId, user_id: userId })
  await rows.select('id').single().throwOnError()
}

export async function leaveChannel(channelId: string): Promise<void> {
  await backendClient.rpc('leave_channel', { p_channel_id: channelId }).throwOnError()
}

export async function handOver(channelId: string, userId: string): Promise<void> {
  await backendClient.rpc('hand_over_channel', { p_channel_id: channelId, p_user_id: userId }).throwOnError()
}

export async function turnIntoChannel(channelId: string, name: string, description: string): Promise<void> {
  const asked = { p_channel_id: channelId, p_name: name, p_description: description }
  await backendClient.rpc('turn_into_channel', asked).throwOnError()
}

type ChannelChanges = {
  name?: string
  topic?: string
  description?: string
  is_archived?: boolean
  settings?: ChatChannel['settings']
}

export async function updateChannel(channelId: string, changes: ChannelChanges): Promise<void> {
  await changeRow('chat_channels', channelId, changes)
}

type Wishes = { is_starred?: boolean; notification_preference?: string; hidden_at?: string | null }

/** How the person keeps a channel. */
export async function updateMembership(channelId: string, userId: string, wishes: Wishes): Promise<void> {
  const rows = backendClient.from('chat_channel_members').update(wishes)
  await rows.match({ channel_id: channelId, user_id: userId }).select('id').single().throwOnError()
}
