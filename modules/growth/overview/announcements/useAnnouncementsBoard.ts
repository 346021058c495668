import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { filterAnnouncements } from '~/shared/announcements/announcements'
import { useAudience } from '~/shared/announcements/useAudience'
import { announcementsBoardQuery, deleteComment, storeComment, storeReaction } from './announcementsBoardData'

/** What the platform tells this person now, with reactions and comments of the workspace. */
export function useAnnouncementsBoard() {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const options = announcementsBoardQuery(workspaceId)
  const audience = useAudience(useQuery(options).data)
  const query = useQuery({
    ...options,
    // Where else an announcement shows, and how often, does not matter here.
    select: (all) => filterAnnouncements(all, audience, 'pages', 'views', 'dismissals'),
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
