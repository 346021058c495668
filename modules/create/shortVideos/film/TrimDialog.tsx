import { useMutation } from '@tanstack/react-query'
import { Play } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeUnit } from '~/packages/core/languages/writeUnit'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Progress } from '~/shared/ui/Progress'
import { RangeTrack } from '~/shared/ui/RangeTrack'
import type { TimeRange } from './cuts'
import { DeviceFilmPlayer } from './FilmPlayer'
import { isNativeTrimmerAvailable, trimVideoNative } from './nativeTrimmer'
import { playStretch } from './playVideoSafely'
import { writeFilm } from './writeFilm'

type Props = {
  film: Blob
  /** In seconds. */
  duration: number
  onTrimmed: (film: Blob, part: TimeRange) => Promise<void>
  onClose: () => void
}

const tenthsOf = (seconds: number, language: string, minimumIntegerDigits = 1) =>
  seconds.toLocaleString(language, { minimumIntegerDigits, minimumFractionDigits: 1, maximumFractionDigits: 1 })

/** "0:07.4" */
function writeMoment(seconds: number, language: string) {
  const tenths = Math.round(seconds * 10)
  return `${Math.floor(tenths / 600)}:${tenthsOf((tenths % 600) / 10, language, 2)}`
}

/** Takes off what comes before the first word and after the last. */
export function TrimDialog({ film, duration, onTrimmed, onClose }: Props) {
  const { t, i18n } = useTranslation('glinto')
  const momentText = (seconds: number) => writeMoment(seconds, i18n.language)
  const [part, setPart] = useState({ start: 0, end: duration })
  const [progress, setProgress] = useState(0)
  const shown = useRef<HTMLDivElement>(null)
  const videoOf = () => shown.current?.querySelector('video')
  const trim = useMutation({
    mutationFn: async () => {
      const { start, end } = part
      const { blob } = isNativeTrimmerAvailable()
        ? await trimVideoNative(film, start, end)
        : await writeFilm(film, { trim: { start, end: Math.min(end, duration) }, onProgress: setProgress })
      await onTrimmed(blob, part)
    },
    meta: { failureTitle: t('trim.failed', 'The video could not be trimmed') },
    onSuccess: onClose,
  })
  const change = (next: typeof part) => {
    const video = videoOf()
    video?.pause()
    if (video) video.currentTime = next.start === part.start ? next.end : next.start
    setPart(next)
  }
  const play = async () => {
    const video = videoOf()
    if (video) await playStretch(video, part.start, part.end)
  }
  const isWhole = part.start === 0 && part.end >= duration
  return (
    <Dialog
      title={t('trim.title', 'Trim')}
      onClose={onClose}
      action={{
        label: t('trim.title', 'Trim'),
        onClick: () => trim.mutate(),
        loading: trim.isPending,
        disabled: isWhole,
      }}
      footer={
        <Button variant="ghost" icon={Play} onClick={() => void play()}>
          {t('trim.play', 'Play this part')}
        </Button>
      }
    >
      <div className="grid gap-4">
        <div ref={shown} className="flex justify-center">
          <DeviceFilmPlayer film={film} size="small" label={t('preview.film', 'Video of this post')} />
        </div>
        <RangeTrack
          startLabel={t('trim.start', 'Beginning')}
          endLabel={t('trim.end', 'End')}
          value={part}
          onChange={change}
          max={duration}
          least={0.5}
          textOf={momentText}
        />
        <div className="tnum flex justify-between text-sm text-muted-foreground">
          <span>{momentText(part.start)}</span>
          <span className="font-medium text-foreground">
            {writeUnit(Math.round((part.end - part.start) * 10) / 10, 'second', i18n.language)}
          </span>
          <span>{momentText(part.end)}</span>
        </div>
        {trim.isPending && <Progress label={t('trim.busy', 'The video is being trimmed')} value={progress} />}
      </div>
    </Dialog>
  )
}
