import { Mic, MicOff, Video, VideoOff } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import type { Filming } from './filming'
import { RecordingBarFrame } from './RecordingBarFrame'

/** Whether a track is on, and how to turn it over. */
function useTrack(track?: MediaStreamTrack): [boolean, () => void] {
  const [isOn, setOn] = useState(track?.enabled ?? false)
  const turn = () => {
    if (track) track.enabled = !isOn
    setOn(!isOn)
  }
  return [isOn, turn]
}

/** Floats over the page while the screen is filmed; the page can be used and shown meanwhile. */
export function RecordingBar({ pause, resume, stop, face, voice }: Filming) {
  const { t } = useTranslation('recording')
  const [isSeen, turnFace] = useTrack(face)
  const [isHeard, turnVoice] = useTrack(voice)
  const [isPaused, setPaused] = useState(false)
  const [elapsed, setElapsed] = useState(0)
  useEffect(() => {
    if (isPaused) return
    let before = performance.now()
    const timer = setInterval(() => {
      const now = performance.now()
      const passed = now - before
      before = now
      setElapsed((sum) => sum + passed)
    }, 250)
    return () => clearInterval(timer)
  }, [isPaused])
  const turn = () => {
    if (isPaused) resume()
    else pause()
    setPaused(!isPaused)
  }
  return (
    <RecordingBarFrame isPaused={isPaused} elapsed={elapsed} onTurn={turn} onStop={stop}>
      {face && (
        <IconButton
          icon={isSeen ? Video : VideoOff}
          label={isSeen ? t('hideCamera', 'Hide camera') : t('showCamera', 'Show camera')}
          onClick={turnFace}
        />
      )}
      {voice && (
        <IconButton
          icon={isHeard ? Mic : MicOff}
          label={isHeard ? t('muteMicrophone', 'Mute microphone') : t('enableMicrophone', 'Enable microphone')}
          onClick={turnVoice}
        />
      )}
    </RecordingBarFrame>
  )
}
