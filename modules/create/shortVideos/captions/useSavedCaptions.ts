import { useQueryClient } from '@tanstack/react-query'
import type { PostFilm } from '~/modules/create/shortVideos/film/useFilm'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import { closeToast, showToast } from '~/shared/ui/showToast'

const id = 'burning-captions'

/** The captions that somebody saved for later, and how they get into the film before others see it. */
export function useSavedCaptions(post: ContentSuggestion, film: PostFilm) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const { words, isBurnt } = jsonObject(post.caption_data)
  const wait = words !== undefined && !(isBurnt === true && film.showsCaptions)
  return {
    wait,
    /** The film as others may have it. */
    async readForOthers(): Promise<Blob | undefined> {
      if (!wait) return film.read()
      let told = -1
      const tell = (ratio: number) => {
        const percent = Math.round(ratio * 100)
        if (percent === told) return
        told = percent
        const title = t('captions.burningProgress', 'Burning captions… {{percent}}%', { percent })
        showToast({ id, kind: 'info', title, duration: 3_600_000 })
      }
      tell(0)
      const { burnSaved } = await import('./burnSaved')
      return burnSaved(queryClient, post, film, tell).finally(() => closeToast(id))
    },
  }
}
