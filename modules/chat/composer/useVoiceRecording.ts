import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'

const endings: Record<string, string> = { 'audio/mp4': 'm4a', 'audio/ogg': 'ogg' }

export const canRecordVoice = (): boolean =>
  typeof MediaRecorder !== 'undefined' && typeof navigator.mediaDevices?.getUserMedia === 'function'

/** Records what somebody says. Whoever leaves meanwhile finds it among the files of their draft: `onLeft`. */
export function useVoiceRecording(onRecorded: (file: File) => void, onLeft: (file: File) => void) {
  const { t } = useTranslation('chat')
  const recorder = useRef<MediaRecorder>(undefined)
  const [startedAt, setStartedAt] = useState<number>()
  const take = useRef<(file: File) => void>(undefined)

  const end = (whatNext: ((file: File) => void) | undefined) => {
    take.current = whatNext
    recorder.current?.stop()
    recorder.current = undefined
    setStartedAt(undefined)
  }
  const leave = useEffectEvent(() => recorder.current && end(onLeft))
  useEffect(() => () => leave(), [])

  const start = async () => {
    try {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
      const running = new MediaRecorder(stream)
      const pieces: Blob[] = []
      running.addEventListener('dataavailable', ({ data }) => pieces.push(data))
      running.addEventListener('stop', () => {
        for (const track of stream.getTracks()) track.stop()
        const type = running.mimeType.split(';')[0] || 'audio/webm'
        const name = `${t('voiceMessage', 'Voice message')}.${endings[type] ?? 'webm'}`
        take.current?.(new File(pieces, name, { type }))
      })
      running.start(1000)
      recorder.current = running
      setStartedAt(Date.now())
    } catch {
      showToast({
        kind: 'error',
        title: t('noMicrophone', 'The microphone cannot be used'),
        text: t('noMicrophoneText', 'Allow it for this page in the settings of your browser.'),
      })
    }
  }
  return { startedAt, start, cancel: () => end(undefined), finish: () => end(onRecorded) }
}
