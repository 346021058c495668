import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { getRoutingRegion } from '~/packages/db/routingRegion'
import { filterAnnouncements } from '~/shared/announcements/announcements'
import {
  announcementsBoardQuery,
  deleteComment,
  storeComment,
  storeReaction,
  type BoardAnnouncement,
} from './announcementsBoardData'

/** What the platform tells this person now, with reactions and comments of the workspace. */
export function useAnnouncementsBoard() {
  const { t, i18n } = useTranslation('crm')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { currentMembership, isAdmin } = useCurrentWorkspace()
  const workspaceId = currentMembership?.workspace_id ?? ''
  const options = announcementsBoardQuery(workspaceId)
  const audience = {
    dismissedIds: new Set<string>(),
    sessionDismissedIds: new Set<string>(),
    isAdmin,
    role: currentMembership?.role,
    workspaceId,
    region: getRoutingRegion(),
    locale: i18n.language,
  }
  const query = useQuery({
    ...options,
    select: (all: BoardAnnouncement[]) => {
      // Where else an announcement shows, and how often, does not matter here.
      const meant = filterAnnouncements(
        all.map((one) => ({ ...one, target_paths: null, max_views: null, dismiss_policy: 'permanent' })),
        audience,
      )
      return all.filter(({ id }) => meant.some((one) => one.id === id))
    },
  })
  const onSettled = () => queryClient.invalidateQueries({ queryKey: ['announcements-board'] })

  const react = useMutation({
    mutationFn: (wish: { announcementId: string; reaction: string; isGiven: boolean }) =>
      storeReaction({ workspaceId, userId, ...wish }),
    scope: { id: 'announcement-reactions' },
    onSettled,
    meta: { failureTitle: t('board.notReacted', 'The reaction could not be saved') },
  })
  const comment = useMutation({
    mutationFn: (sent: { announcement_id: string; parent_id: string | null; content: string }) =>
      storeComment(workspaceId, sent),
    onSettled,
    meta: { failureTitle: t('board.notSent', 'The comment could not be sent') },
  })
  const remove = useMutation({
    mutationFn: deleteComment,
    onSettled,
    meta: { failureTitle: t('board.notDeleted', 'The comment could not be deleted') },
  })
  return { query, userId, react, comment, remove }
}
