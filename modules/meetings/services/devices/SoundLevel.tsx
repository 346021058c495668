import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { measureEnergy } from '~/modules/meetings/services/media/speaking'
import { classes } from '~/shared/ui/classes'

const bars = [6, 10, 14, 16, 12]

/** Shows that the microphone hears the person. */
export function SoundLevel({ track }: { track: MediaStreamTrack }) {
  const { t } = useTranslation('meeting')
  const [level, setLevel] = useState(0)
  const [hasHeard, setHeard] = useState(false)
  useEffect(
    () =>
      measureEnergy(track, (energy) => {
        const now = Math.min(bars.length, Math.ceil(energy / 8))
        setLevel(now)
        if (now > 1) setHeard(true)
      }),
    [track],
  )
  return (
    <span className="absolute start-3 top-3 flex h-7 items-center gap-2 rounded-sm bg-frame/80 px-2 text-xs font-medium">
      <meter className="sr-only" aria-label={t('soundLevel', 'Sound level')} max={bars.length} value={level} />
      <span aria-hidden className="flex h-4 items-end gap-0.5">
        {bars.map((height, index) => (
          <span
            key={height}
            style={{ height }}
            className={classes('w-[3px] rounded-full', index < level ? 'bg-green' : 'bg-raised')}
          />
        ))}
      </span>
      {hasHeard ? t('microphoneWorks', 'Microphone works') : t('saySomething', 'Say something')}
    </span>
  )
}
