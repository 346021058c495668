import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { invokeGlintoFunction } from '~/modules/create/shortVideos/coachCalls'
import { useSavedCaptions } from '~/modules/create/shortVideos/captions/useSavedCaptions'
import type { PostFilm } from '~/modules/create/shortVideos/film/useFilm'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { coverOf } from '~/modules/create/shortVideos/pictures/makePictures'
import { useBrandLogo } from '~/modules/create/shortVideos/pictures/useBrandLogo'
import { storeFilmNow } from '~/modules/create/shortVideos/film/storeFilms'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { uploadDocumentImage } from '~/shared/files/uploadDocumentImage'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { showToast } from '~/shared/ui/showToast'

type Props = { post: ContentSuggestion; film: PostFilm; onClose: () => void }

/** Hands a post to all colleagues, with the picture that they share with it. */
export function SendPostDialog({ post, film, onClose }: Props) {
  const { t } = useTranslation('glinto')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  const captions = useSavedCaptions(post, film)
  const brandLogo = useBrandLogo()
  const [picture, setPicture] = useState<string>()
  const upload = useMutation({
    mutationFn: (file: File) => uploadDocumentImage(file, workspace_id),
    meta: { failureTitle: t('advocacy.pictureFailed', 'The image could not be uploaded') },
    onSuccess: setPicture,
  })
  const send = useMutation({
    mutationFn: async () => {
      if (captions.wait) await captions.readForOthers()
      // Colleagues play it from the storage.
      await storeFilmNow(post.id)
      const cover = picture ? undefined : await coverOf(post, brandLogo)
      const shown = cover ? await uploadDocumentImage(cover, workspace_id, { isFinished: true }) : picture
      return invokeGlintoFunction('distribute-to-team', { suggestionId: post.id, workspace_id, picture: shown })
    },
    meta: { failureTitle: t('advocacy.pushFailed', 'Failed to send to team') },
    onSuccess: ({ recipientCount }) => {
      void queryClient.invalidateQueries({ queryKey: ['glinto-distributions'] })
      const title =
        recipientCount === 0
          ? t('advocacy.alone', 'There is nobody else in your team yet. Invite colleagues, then send it again.')
          : t('advocacy.pushed', {
              defaultValue_one: 'Sent to {{count}} team member',
              defaultValue_other: 'Sent to {{count}} team members',
              count: recipientCount,
            })
      showToast({ kind: recipientCount === 0 ? 'info' : 'done', title })
      onClose()
    },
  })
  return (
    <Dialog
      title={t('advocacy.title', 'Send this post to the team?')}
      text={t('advocacy.text', 'Each colleague finds it in Catch Up, with the caption to copy.')}
      onClose={onClose}
      action={{
        label: t('advocacy.send', 'Send'),
        loading: send.isPending,
        disabled: upload.isPending,
        onClick: () => send.mutate(),
      }}
    >
      {picture && <img src={picture} alt="" className="mb-4 max-h-60 rounded-md" />}
      <FileDrop
        label={t('advocacy.picture', 'Image')}
        help={t('advocacy.pictureHelp', 'Colleagues download it and share it with the caption')}
        accept="image/*"
        disabled={upload.isPending}
        onFiles={([file]) => file && upload.mutate(file)}
      />
    </Dialog>
  )
}
