import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { measureEnergy } from '~/modules/meetings/services/media/speaking'
import { LevelBars, levelOf } from './LevelBars'

/** Shows that the microphone hears the person. */
export function SoundLevel({ track }: { track: MediaStreamTrack }) {
  const { t } = useTranslation('meeting')
  const [level, setLevel] = useState(0)
  const [hasHeard, setHeard] = useState(false)
  useEffect(
    () =>
      measureEnergy(track, (energy) => {
        const now = levelOf(energy)
        setLevel(now)
        if (now > 1) setHeard(true)
      }),
    [track],
  )
  return (
    <span className="absolute start-3 top-3 flex h-7 items-center gap-2 rounded-sm bg-frame/80 px-2 text-xs font-medium">
      <LevelBars level={level} />
      {hasHeard ? t('microphoneWorks', 'Microphone works') : t('saySomething', 'Say something')}
    </span>
  )
}
