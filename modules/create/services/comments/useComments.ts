import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import { notifyEntityMentions } from '~/shared/flow/mentions/notifyEntityMentions'
import { showToast } from '~/shared/ui/showToast'
import { useLetIn } from '~/modules/create/services/access/useLetIn'
import {
  type CommentRow,
  commentsQuery,
  deleteComment,
  fetchProjectName,
  insertComment,
  markComment,
  readComments,
} from './commentsData'
import { type DesignComment, isUnread, mentionedIds, threadsOf, toDesignComment } from './designComment'

export type CommentedProject = {
  id: string
  workspaceId: string
  /** As the search names it. */
  kind: 'design' | 'document' | 'photo' | 'video'
  /** Where the project opens; the comment is added to it. */
  address: string
  /** Whether the person may say something. */
  canComment: boolean
  /** Whether they may settle what others said, as all who may change the project. */
  canSettle: boolean
  /** Stores the project where that has not happened yet. */
  beStored?: () => Promise<void>
}

/** Where a comment belongs: to a page, to an element or a passage, to a point, to a second of a film. */
export type CommentPlace = Pick<DesignComment, 'pageId' | 'elementId' | 'position' | 'pageSize' | 'second'>

export type Comments = ReturnType<typeof useComments>

const noRows: CommentRow[] = []

/** What is said about a project, the threads pinned to the top first, and how the person joins in. */
export function useComments(project: CommentedProject) {
  const { id: projectId, workspaceId, kind, address, canComment, canSettle, beStored } = project
  const { t } = useTranslation('sharing')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { profile } = useProfile(userId)
  const query = useQuery(commentsQuery(projectId))
  const rows = query.data ?? noRows
  const ownName = profile?.display_name
  const threads = useMemo(() => {
    const profiles = new Map(rows.flatMap((row) => (row.user_id && row.profile ? [[row.user_id, row.profile]] : [])))
    const built = threadsOf(rows, (row, replies) =>
      toDesignComment(row, profiles, replies, { id: userId, full_name: ownName }),
    )
    return built.toSorted((first, second) => Number(second.pinned) - Number(first.pinned))
  }, [rows, userId, ownName])
  const unread = useMemo(
    () => new Set(threads.filter((thread) => !thread.resolved && isUnread(thread, userId)).map(({ id }) => id)),
    [threads, userId],
  )
  const { queryKey } = commentsQuery(projectId)
  const refresh = () => queryClient.invalidateQueries({ queryKey })
  const letIn = useLetIn(projectId)

  const adding = useMutation({
    meta: { tellsFailure: true },
    async mutationFn({
      content,
      parent,
      place = {},
    }: {
      content: string
      parent?: DesignComment
      place?: CommentPlace
    }) {
      const comment = {
        id: crypto.randomUUID(),
        workspace_id: workspaceId,
        design_id: projectId,
        user_id: userId,
        author_name: profile?.display_name ?? '',
        author_avatar_url: profile?.avatar_url ?? null,
        content,
        mentions: mentionedIds(content),
        parent_id: parent?.id,
        // Visitors read the answer by the link that they came by.
        share_link_id: rows.find(({ id }) => id === parent?.id)?.share_link_id,
        page_id: place.pageId,
        element_id: place.elementId,
        position_x: place.position?.x,
        position_y: place.position?.y,
        page_width: place.pageSize?.width,
        page_height: place.pageSize?.height,
        at_second: place.second,
      }
      await beStored?.()
      await insertComment(comment)
      const targetUrl = `${address}&comment=${parent?.id ?? comment.id}`
      const naming = { workspaceId, entityType: kind, entityId: projectId, entityLabel: kind, targetUrl }
      if (comment.mentions.length > 0) {
        void fetchProjectName(projectId).then((entityName) =>
          notifyEntityMentions({
            ...naming,
            entityName,
            commentId: comment.id,
            commentHtml: content,
            mentions: comment.mentions.map((id) => ({ userId: id })),
            letIn: canSettle ? letIn : undefined,
          }),
        )
      }
      return comment.id
    },
    onSuccess: refresh,
  })
  const failureTitle = t('comments.notResolved', 'The comment could not be changed')
  const marking = useMutation({
    meta: { failureTitle },
    mutationFn: ({ id, ...marks }: { id: string; resolved?: boolean; pinned?: boolean }) => markComment(id, marks),
    onSuccess: refresh,
  })
  const deleting = useMutation({
    meta: { failureTitle: t('comments.notDeleted', 'The comment could not be deleted') },
    mutationFn: deleteComment,
    onSuccess: refresh,
  })
  // What could not be noted as read is so the next time.
  const reading = useMutation({ meta: { tellsFailure: true }, mutationFn: readComments, onSuccess: refresh })

  return {
    projectId,
    query,
    threads,
    /** Ids of open threads in which something is new to the person. */
    unread,
    userId,
    canComment,
    canSettle,
    /** Answers the id of the new comment. */
    add: (content: string, place?: CommentPlace) => adding.mutateAsync({ content, place }),
    reply: (parent: DesignComment, content: string) => adding.mutateAsync({ content, parent }),
    setResolved({ id }: DesignComment, resolved: boolean) {
      const undo = { label: t('common:undo', 'Undo'), onClick: () => marking.mutate({ id, resolved: false }) }
      const onSuccess = () =>
        resolved && showToast({ title: t('comments.wasResolved', 'Comment resolved'), action: undo })
      marking.mutate({ id, resolved }, { onSuccess })
    },
    setPinned: ({ id }: DesignComment, pinned: boolean) => marking.mutate({ id, pinned }),
    remove: ({ id }: DesignComment) => deleting.mutate(id),
    read(thread: DesignComment) {
      const ids = [thread, ...thread.replies]
        .filter((one) => isUnread({ ...one, replies: [] }, userId))
        .map(({ id }) => id)
      if (ids.length > 0) reading.mutate(ids)
    },
  }
}
