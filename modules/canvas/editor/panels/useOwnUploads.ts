import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useSyncExternalStore } from 'react'
import { shownPicture } from '~/modules/canvas/tools/setPicture'
import { isFileAcceptedForClass } from '~/modules/brand/services/fileClasses'
import { personalLists, usePersonalUpload } from '~/modules/brand/services/usePersonalUpload'
import { uploads } from '~/modules/files/services/upload/uploads'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { downscaleImageForUpload } from '~/shared/drawing/media/downscaleImageForUpload'
import type { FileUpload } from '~/shared/ui/FileDrop'

const isForeign = ({ name }: File) => /\.tiff?$/i.test(name)

/** Keeps files among the person's own, and tells how far each one is. */
export function useOwnUploads() {
  const { t } = useTranslation('editor')
  const queryClient = useQueryClient()
  const summary = useSyncExternalStore(uploads.subscribe, uploads.summary)
  const { stored, isRunning, current, problems } = summary
  const keepPictures = usePersonalUpload('image', null, downscaleImageForUpload)
  const keepDrawings = usePersonalUpload('element', null)
  const keepVideos = usePersonalUpload('video', null)
  useEffect(() => {
    if (stored > 0) for (const list of personalLists) void queryClient.invalidateQueries({ queryKey: [list] })
  }, [stored, queryClient])

  async function keep(files: File[]): Promise<void> {
    const shown = await Promise.all(files.map(async (file) => (isForeign(file) && (await shownPicture(file))) || file))
    const videos = shown.filter(({ type }) => type.startsWith('video/'))
    const drawings = shown.filter(
      (file) => !isFileAcceptedForClass(file, 'image') && isFileAcceptedForClass(file, 'element'),
    )
    const pictures = shown.filter((file) => !videos.includes(file) && !drawings.includes(file))
    if (videos.length > 0) keepVideos(videos)
    if (drawings.length > 0) keepDrawings(drawings)
    if (pictures.length > 0) keepPictures(pictures)
  }
  const own = [...current, ...problems].filter(({ place }) => place.lists === personalLists)
  const rows = own.map(({ id, file: { name }, status, progress = 0, error }): FileUpload => {
    const isOver = status === 'failed' || status === 'cancelled'
    return isOver
      ? { id, name, problem: error || t('insertFile.notStored', 'The picture could not be stored. Try again') }
      : { id, name, progress: progress / 100 }
  })
  return {
    keep,
    rows,
    retry: (id: string) => uploads.retry([id]),
    /** What is on its way cannot be called back. */
    forget: isRunning ? undefined : uploads.clear,
  }
}
