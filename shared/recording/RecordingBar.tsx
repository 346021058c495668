import { Mic, MicOff, Video, VideoOff } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import type { Filming } from './filming'
import { RecordingBarFrame } from './RecordingBarFrame'

/** Floats over the page while the screen is filmed; the page can be used and shown meanwhile. */
export function RecordingBar({ pause, resume, stop, showFace, hearVoice }: Filming) {
  const { t } = useTranslation('recording')
  const [isSeen, setSeen] = useState(true)
  const [isHeard, setHeard] = useState(true)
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
      {showFace && (
        <IconButton
          icon={isSeen ? Video : VideoOff}
          label={isSeen ? t('hideCamera', 'Hide camera') : t('showCamera', 'Show camera')}
          onClick={() => {
            showFace(!isSeen)
            setSeen(!isSeen)
          }}
        />
      )}
      {hearVoice && (
        <IconButton
          icon={isHeard ? Mic : MicOff}
          label={isHeard ? t('muteMicrophone', 'Mute microphone') : t('enableMicrophone', 'Enable microphone')}
          onClick={() => {
            hearVoice(!isHeard)
            setHeard(!isHeard)
          }}
        />
      )}
    </RecordingBarFrame>
  )
}
