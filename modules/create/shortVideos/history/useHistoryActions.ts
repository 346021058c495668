import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useSavedCaptions } from '~/modules/create/shortVideos/captions/useSavedCaptions'
import { invokeGlintoFunction, SessionMissing } from '~/modules/create/shortVideos/coachCalls'
import type { PostFilm } from '~/modules/create/shortVideos/film/useFilm'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { changePost } from '~/modules/create/shortVideos/postsData'
import { endingOf } from '~/modules/create/shortVideos/film/endingOf'
import { hasUnusualSound } from '~/modules/create/shortVideos/film/writeFilm'
import { captionFor, useHashtagSet } from '~/modules/create/shortVideos/sharing/hashtags'
import { saveToCameraRoll } from '~/modules/create/shortVideos/sharing/shareService'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { removePosts } from './historyData'

/** Removes posts after a question, with the number of several. */
export function useRemoval(onRemoved: (ids: string[]) => void) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const removal = useMutation({
    mutationFn: removePosts,
    meta: { failureTitle: t('history.failedRemoveHistory', 'Failed to remove from history') },
    onSuccess: (_, ids) => {
      showToast({ title: t('history.removedFromHistory', 'Removed from history') })
      onRemoved(ids)
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['glinto-posts'] }),
  })
  return {
    isRemoving: removal.isPending,
    async remove(posts: { id: string; headline: string }[]) {
      const [first] = posts
      if (!first) return
      const isSure = await askToConfirm({
        title:
          posts.length === 1
            ? t('post.deleteTitle', 'Delete “{{headline}}”?', { headline: first.headline })
            : t('history.removeTitle', 'Delete {{count}} posts?', { count: posts.length }),
        text:
          posts.length === 1
            ? t('post.deleteText', 'Script, caption, video and reminders go with it.')
            : t('history.removeText', 'Their scripts, captions, videos and images go with them.'),
        action: t('common:delete', 'Delete'),
      })
      if (isSure) removal.mutate(posts.map(({ id }) => id))
    },
  }
}

/** What can be done with the post that is open. */
export function useHistoryActions(post: ContentSuggestion, film: PostFilm) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const tags = useHashtagSet()
  const captions = useSavedCaptions(post, film)
  const words = post.caption || post.script_content || post.headline
  const caption = captionFor({ caption: words, hashtags: post.hashtags }, tags)
  const writing = useMutation({
    mutationFn: async () => {
      const { headline, script_content } = post
      const asked = { type: 'video_caption', headline, scriptContent: script_content }
      const { caption: written, hashtags } = await invokeGlintoFunction('generate-static-content', asked)
      if (!written) throw new Error('No caption returned')
      await changePost(post.id, { caption: written, hashtags })
      await queryClient.invalidateQueries({ queryKey: ['glinto-posts'] })
    },
    meta: { tellsFailure: true },
    onSuccess: () => showToast({ title: t('history.captionGenerated', 'Caption generated!') }),
    onError: (error) =>
      showToast({
        kind: 'error',
        title:
          error instanceof SessionMissing
            ? t('history.signInGenerateCaptions', 'Please sign in to generate captions')
            : t('history.failedGenerateCaption', 'Failed to generate caption'),
      }),
  })
  return {
    caption,
    isWriting: writing.isPending,
    async copyCaption() {
      if (!caption) return showToast({ kind: 'info', title: t('history.noCaptionToCopy', 'No caption to copy') })
      if (await copyTextToClipboard(caption)) return showToast({ title: t('history.captionCopied', 'Caption copied!') })
      showToast({ kind: 'error', title: t('history.failedCopyCaption', 'Failed to copy caption') })
    },
    async saveVideo() {
      const found = await captions.readForOthers().catch((error: unknown) => {
        console.warn('[history]', error)
        return undefined
      })
      if (!found) {
        const title = t('history.videoNotAvailableDownload', 'Video not available for download')
        return showToast({ kind: 'error', title })
      }
      const filename = `${fileNameOf(post.headline, 'film')}.${endingOf(found.type)}`
      const { success, error } = await saveToCameraRoll({ blob: found, filename })
      if (success) {
        const note = t(
          'videos:export.unusualSound',
          'Some players will play this MP4 without sound, because this browser can’t write AAC. WebM keeps it.',
        )
        const text = (await hasUnusualSound(found)) ? note : undefined
        return showToast({ title: t('history.videoSaved', 'Video saved!'), text, ...(text && { duration: 15_000 }) })
      }
      if (error) showToast({ kind: 'error', title: t('history.failedDownloadVideo', 'Failed to download video') })
    },
    writeCaption() {
      if (post.script_content) return writing.mutate()
      const title = t('history.noScriptForCaption', 'No script available to generate caption')
      showToast({ kind: 'error', title })
    },
  }
}
