import { queryOptions } from '@tanstack/react-query'
import { deleteRow } from '~/shared/records/changeRow'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

/** All that was said about a project, by colleagues and by visitors, with who they are today. */
export const commentsQuery = (projectId: string) =>
  queryOptions({
    queryKey: ['project-comments', projectId],
    queryFn: () =>
      fetchAllRows(() =>
        backendClient
          .from('design_comments')
          .select('*, profile:profiles(display_name, email, avatar_url)')
          .eq('design_id', projectId)
          .order('created_at')
          .order('id'),
      ),
  })

/** As a notice about one of its comments calls it. */
export async function fetchProjectName(id: string): Promise<string | undefined> {
  const { data } = await backendClient.from('studio_projects').select('name').eq('id', id).maybeSingle()
  return data?.name ?? undefined
}

export type CommentRow = Awaited<ReturnType<NonNullable<ReturnType<typeof commentsQuery>['queryFn']>>>[number]

export type AddedComment = {
  id: string
  workspace_id: string
  design_id: string
  user_id: string
  author_name: string
  author_avatar_url: string | null
  content: string
  mentions: string[]
  share_link_id?: string | null
  parent_id?: string
  page_id?: string
  element_id?: string
  position_x?: number
  position_y?: number
  page_width?: number
  page_height?: number
  at_second?: number
}

/** Sent again with the same id it stays one comment. */
export async function insertComment(comment: AddedComment): Promise<void> {
  await backendClient.from('design_comments').upsert(comment, { ignoreDuplicates: true }).throwOnError()
}

export async function markComment(id: string, marks: { resolved?: boolean; pinned?: boolean }): Promise<void> {
  const wanted = { p_id: id, p_resolved: marks.resolved, p_pinned: marks.pinned }
  const { data: isMarked } = await backendClient.rpc('mark_comment', wanted).throwOnError()
  if (!isMarked) throw new Error('The comment is gone, or the project may only be looked at')
}

export async function readComments(ids: string[]): Promise<void> {
  await backendClient.rpc('read_comments', { p_ids: ids }).throwOnError()
}

export const deleteComment = (id: string): Promise<void> => deleteRow('design_comments', id)
