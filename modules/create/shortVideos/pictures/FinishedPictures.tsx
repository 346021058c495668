import { useMutation } from '@tanstack/react-query'
import { Download, Share2 } from 'lucide-react'
import { useState } from 'react'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useShareComplete } from '~/modules/create/shortVideos/film/useFilmSharing'
import { CopyButton } from '~/modules/create/shortVideos/post/CopyButton'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { useGamification } from '~/modules/create/shortVideos/progress/useGamification'
import { captionFor, useHashtagSet, wordsFor } from '~/modules/create/shortVideos/sharing/hashtags'
import { saveCarouselSlides } from '~/modules/create/shortVideos/sharing/shareService'
import { SocialShareModal } from '~/modules/create/shortVideos/sharing/SocialShareModal'
import { Button } from '~/shared/ui/Button'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { makePictures } from './makePictures'
import type { PictureDraft } from './pictureDraft'
import type { CaptionWork } from './useCaption'

type Props = {
  post: ContentSuggestion
  draft: PictureDraft
  isSingle: boolean
  brandLogo: string | null
  caption: CaptionWork
}

/** Draws the pictures of a post and saves them on this device. All of it is told in one place. */
function useDownload({ post, draft, isSingle, brandLogo }: Omit<Props, 'caption'>) {
  const { t } = useTranslation('glinto')
  const { trackActivity } = useGamification()
  const id = 'save-pictures'
  return useMutation({
    mutationFn: async () => {
      await trackActivity(isSingle ? 'static_created' : 'carousel_created', post.id)
      if (!isSingle) {
        const title = isNativeShell()
          ? t('carouselFlow.savingToPhotos', 'Saving to Photos...')
          : t('carouselFlow.preparingImages', 'Preparing images...')
        showToast({ id, kind: 'info', title, duration: 600_000 })
      }
      const files = await makePictures({ draft, isSingle, brandLogo }, post.headline)
      const { success, error } = await saveCarouselSlides(files)
      if (!success) throw new Error(error)
      return files.length
    },
    meta: { tellsFailure: true },
    onSuccess: (count) =>
      showToast({
        id,
        title: isSingle
          ? t('singleImageFlow.imageDownloaded', 'Image downloaded!')
          : isNativeShell()
            ? t('carouselFlow.savedPhotos', 'Saved {{count}} photos to your library!', { count })
            : t('carouselFlow.downloadedImages', 'Downloaded {{count}} images!', { count }),
      }),
    onError: (error) => {
      console.warn('Download failed:', error)
      closeToast(id)
      const title = isSingle
        ? t('singleImageFlow.failedDownload', 'Failed to download. Please try again.')
        : error.message || t('carouselFlow.failedSaveImages', 'Failed to save images')
      showToast({ id, kind: 'error', title })
    },
  })
}

/** The caption below finished pictures, and the ways out into the world. */
export function FinishedPictures({ caption, ...made }: Props) {
  const { t } = useTranslation('glinto')
  const { post, draft, isSingle, brandLogo } = made
  const tags = useHashtagSet()
  const download = useDownload(made)
  const [shared, setShared] = useState<File[]>()
  const written = { ...post, caption: caption.caption, hashtags: caption.hashtags }
  const complete = useShareComplete(written)
  const { trackActivity } = useGamification()
  /** They are made here, whatever way they then take. */
  const share = async () => {
    await trackActivity(isSingle ? 'static_created' : 'carousel_created', post.id)
    setShared(await makePictures({ draft, isSingle, brandLogo }, post.headline))
  }
  return (
    <div className="grid gap-4">
      <Textarea
        label={t('post.caption', 'Caption')}
        help={caption.isWriting ? t('pictures.writing', 'Your caption is being written') : undefined}
        rows={4}
        maxLength={2200}
        value={caption.caption}
        disabled={caption.isWriting}
        onChange={(words) => caption.change({ caption: words, hashtags: caption.hashtags })}
        onBlur={() => caption.keep()}
      />
      <TagInput
        label={t('pictures.tags', 'Hashtags')}
        value={caption.hashtags}
        disabled={caption.isWriting}
        onChange={(hashtags) => caption.keep({ caption: caption.caption, hashtags })}
      />
      <div className="flex flex-wrap items-center gap-2">
        <Button variant="primary" icon={Download} loading={download.isPending} onClick={() => download.mutate()}>
          {t('common:download', 'Download')}
        </Button>
        <Button icon={Share2} loading={false} onClick={share}>
          {t('share.title', 'Share')}
        </Button>
        <CopyButton text={captionFor(written, tags)} />
      </div>
      {shared && (
        <SocialShareModal
          media={shared}
          title={post.headline}
          contentType={isSingle ? 'static' : 'carousel'}
          wordsFor={(network) => wordsFor(written, tags, network)}
          onComplete={() => void complete()}
          onClose={() => setShared(undefined)}
        />
      )}
    </div>
  )
}
