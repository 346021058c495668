import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { deleteRow } from '~/shared/records/changeRow'

/** What can be pressed below an announcement. */
export const reactions = ['👍', '❤️', '🎉', '👀']

async function readBoard(workspaceId: string, signal: AbortSignal) {
  const now = new Date().toISOString()
  const { data } = await backendClient
    .from('platform_announcements')
    .select(
      `*, reactions:announcement_reactions(reaction, user_id),
      comments:announcement_comments(id, content, user_id, parent_id, created_at)`,
    )
    .eq('is_draft', false)
    .eq('is_preview', false)
    // Those have a place of their own in the learning centre.
    .neq('display_mode', 'whats_new')
    .lte('starts_at', now)
    .or(`ends_at.is.null,ends_at.gt.${now}`)
    .eq('reactions.workspace_id', workspaceId)
    .eq('comments.workspace_id', workspaceId)
    .order('created_at', { ascending: false })
    .order('created_at', { referencedTable: 'comments' })
    .limit(50)
    .abortSignal(signal)
    .throwOnError()
  return data
}

export type BoardAnnouncement = Awaited<ReturnType<typeof readBoard>>[number]

/** The announcements that hold now, with what colleagues say to them. */
export function announcementsBoardQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['announcements-board', workspaceId],
    queryFn: ({ signal }) => readBoard(workspaceId, signal),
    enabled: workspaceId !== '',
  })
}

type Reaction = { workspaceId: string; announcementId: string; userId: string; reaction: string; isGiven: boolean }

/** Gives a reaction or takes it back. Pressed twice on two devices it still stands there once. */
export async function storeReaction({ workspaceId, announcementId, userId, reaction, isGiven }: Reaction) {
  const row = { workspace_id: workspaceId, announcement_id: announcementId, user_id: userId, reaction }
  const table = backendClient.from('announcement_reactions')
  if (isGiven) {
    const onConflict = 'announcement_id,user_id,workspace_id,reaction'
    await table.upsert(row, { onConflict, ignoreDuplicates: true }).throwOnError()
  } else await table.delete().match(row).throwOnError()
}

export async function storeComment(
  workspace_id: string,
  comment: { announcement_id: string; parent_id: string | null; content: string },
): Promise<void> {
  await backendClient
    .from('announcement_comments')
    .insert({ workspace_id, ...comment })
    .throwOnError()
}

export const deleteComment = (id: string): Promise<void> => deleteRow('announcement_comments', id)
