import { useMutation, useQueryClient } from '@tanstack/react-query'
import { CalendarRange, CircleCheck, CircleDashed, Trash2, Users } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { showToast } from '~/shared/ui/showToast'
import { invokeGlintoFunction } from '~/modules/create/shortVideos/coachCalls'
import type { PostFilm } from '~/modules/create/shortVideos/film/useFilm'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { deletePost } from '~/modules/create/shortVideos/postsData'
import { useGamification } from '~/modules/create/shortVideos/progress/useGamification'
import { SendPostDialog } from './SendPostDialog'

/** Puts a post into the workspace's content planner. */
function usePublishToMarketing() {
  const { t } = useTranslation('glinto')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  return useMutation({
    mutationFn: (suggestionId: string) => invokeGlintoFunction('publish-to-marketing', { suggestionId, workspace_id }),
    meta: { failureTitle: t('publish.failed', 'Failed to add to marketing') },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['content-calendar'] })
      showToast({
        title: t('publish.success', 'Added to your marketing calendar'),
        action: { label: t('common:open', 'Open'), onClick: () => void navigate('/create/content-planner') },
      })
    },
  })
}

type Props = { post: ContentSuggestion; film: PostFilm; onGone: () => void }

/** What else can be done with a post. */
export function PostMenu({ post, film, onGone }: Props) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const { canAccess, isAdminOrOwner } = useModuleAccess()
  const { trackActivity } = useGamification()
  const publish = usePublishToMarketing()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['glinto-posts'] })
  const share = useMutation({
    mutationFn: (status: 'shared' | 'viewed') =>
      invokeGlintoFunction('update-suggestion-status', { suggestionId: post.id, status }),
    meta: { failureTitle: t('post.notSaved', 'The post could not be saved') },
    onSuccess: async (_, status) => {
      await refresh()
      if (status === 'shared') await trackActivity('post_shared', post.id)
    },
  })
  const remove = useMutation({
    mutationFn: () => deletePost(post.id),
    meta: { failureTitle: t('post.notDeleted', 'The post could not be deleted') },
    onSuccess: () => {
      onGone()
      void refresh()
    },
  })
  const askToDelete = async () => {
    const isSure = await askToConfirm({
      title: t('post.deleteTitle', 'Delete “{{headline}}”?', { headline: post.headline }),
      text: t('post.deleteText', 'Script, caption, video and reminders go with it.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) remove.mutate()
  }
  const [isSending, setSending] = useState(false)
  return (
    <>
      <MoreMenu
        loading={publish.isPending || share.isPending || remove.isPending}
        entries={[
          post.status === 'shared'
            ? {
                label: t('post.markNotShared', 'I have not shared it yet'),
                icon: CircleDashed,
                onSelect: () => share.mutate('viewed'),
              }
            : {
                label: t('post.markShared', 'I have shared it'),
                icon: CircleCheck,
                onSelect: () => share.mutate('shared'),
              },
          canAccess('marketing', 'contribute') && {
            label: t('publish.title', 'Add to the planner'),
            icon: CalendarRange,
            onSelect: () => publish.mutate(post.id),
          },
          {
            label: t('advocacy.menu', 'Send to the team'),
            text: isAdminOrOwner ? undefined : t('advocacy.adminOnly', 'Only workspace admins can push to the team'),
            icon: Users,
            disabled: !isAdminOrOwner,
            onSelect: () => setSending(true),
          },
          { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToDelete() },
        ]}
      />
      {isSending && <SendPostDialog post={post} film={film} onClose={() => setSending(false)} />}
    </>
  )
}
