import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { callFunction } from '~/packages/db/callFunction'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { changePost } from '~/modules/create/shortVideos/postsData'

const usualTags = ['business', 'entrepreneur', 'motivation', 'success']

export type Caption = { caption: string; hashtags: string[] }

/** What stands in place of a caption that AI could not write. */
export const plainCaption = (quote: string, why: string | null): Caption => ({
  caption: [quote, why].filter(Boolean).join('\n\n'),
  hashtags: usualTags,
})

/** The caption of a post with pictures. It is written while its person goes on, and stored with the post. */
export function useCaption(post: ContentSuggestion) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const [words, setWords] = useState<Caption>({ caption: post.caption ?? '', hashtags: post.hashtags })
  const keep = useMutation({
    mutationFn: (next: Caption) => changePost(post.id, next),
    meta: { failureTitle: t('post.notSaved', 'The post could not be saved') },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['glinto-posts'] }),
  })
  const writing = useMutation({
    mutationFn: async ({ quoteText, quoteStyle }: { quoteText: string; quoteStyle: string }): Promise<Caption> => {
      const { headline, why_it_matters: whyItWorks } = post
      const workspaceId = getCurrentWorkspaceId() ?? undefined
      try {
        const request = { headline, whyItWorks: whyItWorks ?? '', quoteText, quoteStyle, type: 'caption', workspaceId }
        const { caption, hashtags } = await callFunction('glinto-generate-static-content', request)
        return caption ? { caption, hashtags: hashtags.length > 0 ? hashtags : usualTags } : words
      } catch (error) {
        console.warn('Failed to generate caption:', error)
        return plainCaption(quoteText || headline, whyItWorks)
      }
    },
    onSuccess: (written) => {
      setWords(written)
      keep.mutate(written)
    },
  })
  return {
    ...words,
    isWriting: writing.isPending,
    change: setWords,
    /** What was typed is stored once the field is left. */
    keep(next: Caption = words) {
      setWords(next)
      if (next.caption !== post.caption || next.hashtags.join() !== post.hashtags.join()) keep.mutate(next)
    },
    write(quoteText: string, quoteStyle: string) {
      if (!words.caption.trim() && !writing.isPending) writing.mutate({ quoteText, quoteStyle })
    },
  }
}
export type CaptionWork = ReturnType<typeof useCaption>
