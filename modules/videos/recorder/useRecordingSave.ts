import { useRef, useState } from 'react'
import type { FilmMedia } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { convertWebmToMp4 } from '~/shared/recording/convertWebmToMp4'
import { useFilmGuard } from '~/shared/recording/useFilmGuard'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { showToast } from '~/shared/ui/showToast'

export type SavedRecording = { file: File; src: string; media: FilmMedia }
type Phase = 'idle' | 'converting' | 'saving' | 'ready'

/** A capture on its way into the film: as an MP4 where the browser can write one, else as it was filmed. */
export function useRecordingSave() {
  const { t } = useTranslation('videos')
  const { files } = useFilmEditor()
  const [phase, setPhase] = useState<Phase>('idle')
  const [progress, setProgress] = useState(0)
  const [result, setResult] = useState<SavedRecording>()
  const shown = useRef<string>(undefined)
  // Until it stands in the film, no other page would find it.
  useFilmGuard(phase !== 'idle')

  async function asMp4(capture: File): Promise<File> {
    if (capture.type.startsWith('video/mp4')) return capture
    setPhase('converting')
    try {
      const film = await convertWebmToMp4(capture, (percent) => setProgress(percent / 100))
      return new File([film], capture.name.replace(/\.webm$/, '.mp4'), { type: 'video/mp4' })
    } catch (error) {
      console.warn('[videos] A recording stays as it was filmed:', error)
      showToast({
        kind: 'info',
        title: t('screenRecorder.keptAsWebm', 'The recording was saved as WebM'),
        text: t('screenRecorder.keptAsWebmText', 'This browser could not turn it into an MP4. Nothing of it is lost.'),
      })
      return capture
    }
  }

  return {
    phase,
    progress,
    result,
    /** False where it could not become part of the film: the capture then lies on the device. */
    async save(capture: File): Promise<boolean> {
      setProgress(0)
      try {
        const file = await asMp4(capture)
        setPhase('saving')
        const media = await files.take(file)
        if (!media) throw new Error('The recording is no film')
        shown.current = URL.createObjectURL(file)
        setResult({ file, src: shown.current, media })
        setPhase('ready')
        return true
      } catch (error) {
        console.warn('[videos] A recording could not be saved:', error)
        setPhase('idle')
        await saveBlobToDevice(capture, capture.name)
        showToast({
          kind: 'error',
          title: t('screenRecorder.notSaved', 'The recording could not be added to the video'),
          text: t('screenRecorder.notSavedText', 'It was saved on this device instead.'),
        })
        return false
      }
    },
    reset(): void {
      if (shown.current) URL.revokeObjectURL(shown.current)
      shown.current = undefined
      setResult(undefined)
      setProgress(0)
      setPhase('idle')
    },
  }
}
