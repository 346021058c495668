import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { registerSaver } from '~/packages/core/boot/openWork'
import { useOnline } from '~/packages/core/offline/useOnline'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { createPictureSaver } from './pictureSaver'
import { pictureAddress } from './storePictures'
import { mostPictures, readPictures, type PictureDraft, type PostImage } from './pictureDraft'

/** The pictures of a post while somebody works on them. All of it is stored by itself, and found on another computer. */
export function usePictureDraft(post: ContentSuggestion, isSingle: boolean) {
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const [draft, setDraft] = useState(() => readPictures(post.picture_data, pictureAddress))
  const [isSaved, setSaved] = useState(true)
  const [saver] = useState(() =>
    createPictureSaver(post.id, workspaceId, draft, { onDraft: setDraft, onSaved: setSaved }),
  )
  const isOnline = useOnline()
  const { change, save } = saver

  useEffect(() => {
    if (isOnline) void save().catch(() => undefined)
  }, [isOnline, save])
  const refresh = useEffectEvent(() => void queryClient.invalidateQueries({ queryKey: ['glinto-posts'] }))
  useEffect(() => {
    const forget = registerSaver(save)
    const ask = (event: BeforeUnloadEvent) => saver.isOpen() && event.preventDefault()
    window.addEventListener('beforeunload', ask)
    return () => {
      forget()
      window.removeEventListener('beforeunload', ask)
      void save().then(refresh, refresh)
    }
  }, [save, saver])

  return {
    draft,
    isSaved,
    change,
    save,
    /** A single picture takes the place of the one before; a carousel takes as many as fit. */
    add(pictures: Pick<PostImage, 'id' | 'url'>[]) {
      change((now: PictureDraft) => {
        const place = isSingle ? 'middle-center' : 'bottom-center'
        const added = pictures.map((picture) => ({ ...picture, text: '', position: place }) as const)
        const [first] = now.slides
        if (isSingle && first)
          return {
            ...now,
            slides: added
              .slice(0, 1)
              .map((one) => ({ ...first, ...one, text: first.text, position: first.position, picture: undefined })),
          }
        return { ...now, slides: [...now.slides, ...added].slice(0, isSingle ? 1 : mostPictures) }
      })
    },
  }
}
export type PictureWork = ReturnType<typeof usePictureDraft>
