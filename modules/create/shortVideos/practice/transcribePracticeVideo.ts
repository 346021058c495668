import { invokeGlintoFunction } from '~/modules/create/shortVideos/coachCalls'
import { soundOfFile } from '~/shared/recording/sound/soundOfFile'
import { audioBufferToWav } from '~/shared/recording/sound/wav'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** What was said in a take, for devices that don't write it down while somebody speaks. Only the sound leaves them. */
export async function transcribePracticeVideo(film: Blob): Promise<string> {
  const sound = await soundOfFile(film)
  if (!sound) {
    const title = translations.t(
      'glinto:i18n.noAudioDetectedInRecordingPlease',
      'No audio detected in recording. Please check microphone permissions.',
    )
    showToast({ kind: 'error', title, duration: 5000 })
    return ''
  }
  const file = audioBufferToWav(sound)
  const videoBase64 = (await dataUrlOf(file)).split(',')[1] ?? ''
  const heard = await invokeGlintoFunction('transcribe-video', { videoBase64, mimeType: file.type })
  return heard.transcript || heard.words.map(({ text }) => text).join(' ')
}
