import { useEffect, useRef, useState } from 'react'
import { burnCaptions } from '~/modules/create/shortVideos/captions/burning/burnCaptions'
import type { CaptionData } from '~/modules/create/shortVideos/captions/captionData'
import { wordsToCleanSrt, wordsToSrt } from '~/modules/create/shortVideos/captions/captions'
import { subtitleWords } from '~/modules/create/shortVideos/captions/cues'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { showToast } from '~/shared/ui/showToast'

const saveSubtitles = (text: string) => saveBlobToDevice(new Blob([text], { type: 'text/srt' }), 'captions.srt')

export const downloadSubtitles = (data: CaptionData) => saveSubtitles(wordsToCleanSrt(subtitleWords(data)))

/** Burns captions into a film. Where that fails they are there as a file. */
export function useBurning(film: Blob, onBurnt: (film: Blob, data: CaptionData) => Promise<void>) {
  const { t } = useTranslation('glinto')
  const [progress, setProgress] = useState<number>()
  const running = useRef<AbortController>(undefined)
  useEffect(() => () => running.current?.abort(), [])
  return {
    mode: progress === undefined ? ('editing' as const) : ('burning' as const),
    /** In percent. */
    progress: progress ?? 0,
    cancel: () => running.current?.abort(),
    async burn(data: CaptionData): Promise<void> {
      const run = new AbortController()
      running.current = run
      setProgress(0)
      const { words, style, ...more } = data
      const tell = (ratio: number) => !run.signal.aborted && setProgress(Math.round(ratio * 100))
      try {
        const burnt = await burnCaptions(film, words, style, tell, { ...more, signal: run.signal })
        await onBurnt(burnt, data)
      } catch (error) {
        if (run.signal.aborted) return
        console.warn('[canvasCaptions]', error)
        showToast({
          kind: 'error',
          title: t('captionEditor.burnFailed', 'Caption burning failed. Downloading subtitles file instead.'),
          duration: 30_000,
          action: {
            label: t('captionEditor.downloadSrt', 'Download SRT'),
            onClick: () => void saveSubtitles(wordsToSrt(subtitleWords(data))),
          },
        })
      } finally {
        setProgress(undefined)
      }
    },
  }
}
