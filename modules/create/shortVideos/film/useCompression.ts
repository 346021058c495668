import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { compressVideoAdaptive, formatFileSize, largestFilm } from './compression'
import type { PostFilm } from './useFilm'

/** Where a film is made smaller, with the toast that tells how far it is. */
const toastIds = { preview: 'pre-compress', captions: 'lib-compress' }
const soundId = 'lost-sound'

/** Makes the film of a post small enough to be worked on. The film as it was stays until the post is shared. */
export function useCompression(film: PostFilm, place: keyof typeof toastIds = 'preview') {
  const { t } = useTranslation('glinto')
  const id = toastIds[place]
  const [progress, setProgress] = useState<{ part: number; message: string }>()

  const restore = async () => {
    if (!film.before) return
    await film.keep(film.before)
    await film.forget('before')
    closeToast(soundId)
  }
  return {
    progress,
    restore,
    /** Answers the smaller film, or nothing where it is still too large or there is none. */
    async compress(before: Blob): Promise<Blob | undefined> {
      setProgress({ part: 0, message: t('preview.preparingVideo', 'Preparing video...') })
      showToast({ id, kind: 'info', title: t('preview.compressingVideo', 'Compressing video...'), duration: 3_600_000 })
      let told = ''
      try {
        const { blob, audioLost } = await compressVideoAdaptive(
          before,
          undefined,
          ({ stage, progress: part, message }) => {
            if (message === told) return
            told = message
            setProgress({ part, message })
            const title = t('preview.compressingProgress', 'Compressing... {{message}}', { message })
            if (stage === 'encoding') showToast({ id, kind: 'info', title, duration: 3_600_000 })
          },
        )
        const size = formatFileSize(blob.size)
        if (place === 'captions' && blob.size > largestFilm) {
          const title = t(
            'libraryCaptionEditor.stillTooLargeAfterCompression',
            'Still {{size}} after compression. Try trimming the video first.',
            { size },
          )
          showToast({ id, kind: 'error', title })
          return undefined
        }
        if (audioLost) await film.keep(before, 'before')
        await film.keep(blob)
        if (audioLost)
          showToast({
            id: soundId,
            kind: 'error',
            title: t('preview.audioNotPreserved', 'Audio could not be preserved during compression'),
            action: {
              label: t('preview.restore', 'Use the video as it was'),
              onClick: () => void film.keep(before).then(() => film.forget('before')),
            },
          })
        if (blob.size > largestFilm) {
          const title = t(
            'preview.compressedStillLarge',
            'Compressed video is still {{size}} - try trimming first to reduce length.',
            { size },
          )
          showToast({ id, kind: 'error', title })
          return undefined
        }
        showToast({ id, title: t('preview.compressedToSize', 'Compressed to {{size}}!', { size }) })
        return blob
      } catch (error) {
        console.warn('[preview]', error)
        showToast({ id, kind: 'error', title: t('preview.compressionFailed', 'Compression failed. Please try again.') })
        return undefined
      } finally {
        setProgress(undefined)
      }
    },
  }
}
