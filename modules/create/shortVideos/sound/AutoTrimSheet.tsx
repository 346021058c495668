import { Play } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import type { TimeRange } from '~/modules/create/shortVideos/film/cuts'
import { DeviceFilmPlayer } from '~/modules/create/shortVideos/film/FilmPlayer'
import { playStretch } from '~/modules/create/shortVideos/film/playVideoSafely'
import type { PostFilm } from '~/modules/create/shortVideos/film/useFilm'
import { reasonOf } from '~/shared/notices/reasonOf'
import { besideSpeech } from '~/shared/recording/sound/removableRanges'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { clockText } from '~/shared/recording/clockText'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { Sheet } from '~/shared/ui/Sheet'
import { showToast } from '~/shared/ui/showToast'
import { Slider } from '~/shared/ui/Slider'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { usualWishes, type SilenceRange } from './findSilences'

type Stage = 'settings' | 'detecting' | 'review' | 'cutting' | 'error'
type Props = {
  film: PostFilm
  /** Puts the shorter film in the place of the other. Gives back what undoes it. */
  onCut: (next: Blob, before: Blob, removed: TimeRange[]) => Promise<() => Promise<void>>
  onClose: () => void
}

/** A little of each silence stays, so that no word sounds cut off. */
const removedOf = ({ start, end }: SilenceRange): TimeRange[] => {
  const beside = besideSpeech / 1000
  return end - start > 2 * beside ? [{ start: start + beside, end: end - beside }] : []
}

/** Finds silences, and cuts those that are chosen. What an earlier run still says counts no more. */
function useAutoTrim({ film, onCut, onClose }: Props) {
  const { t } = useTranslation('glinto')
  const { formatNumber } = useLocaleFormat()
  const [wishes, setWishes] = useState(usualWishes)
  const [stage, setStage] = useState<Stage>('settings')
  const [percent, setPercent] = useState(0)
  const [problem, setProblem] = useState('')
  const [source, setSource] = useState<Blob>()
  const [ranges, setRanges] = useState<SilenceRange[]>([])
  const [selected, setSelected] = useState<ReadonlySet<number>>(new Set())
  const run = useRef(0)
  useEffect(() => () => void (run.current += 1), [])
  const seconds = (value: number) => `${formatNumber(Math.round(value * 10) / 10)} s`

  async function detect(): Promise<void> {
    const own = ++run.current
    const isCancelled = () => run.current !== own
    setStage('detecting')
    setPercent(0)
    try {
      const content = await film.readPlain()
      if (!content) throw new Error(t('preview.none', 'This post has no video yet'))
      const { detectSilences } = await import('./detectSilences')
      const found = await detectSilences(content, wishes, (next) => !isCancelled() && setPercent(next), isCancelled)
      if (isCancelled()) return
      setSource(content)
      setRanges(found)
      setSelected(new Set(found.keys()))
      setPercent(100)
      if (found.length > 0) return setStage('review')
      showToast({ kind: 'info', title: t('i18n.noSignificantSilencesDetected', 'No significant silences detected') })
      setStage('settings')
    } catch (error) {
      if (isCancelled()) return
      console.warn('[AutoTrimSheet]', error)
      setProblem(reasonOf(error) || t('sound.detectionFailed', 'Detection failed'))
      setStage('error')
    }
  }
  const removed = ranges.filter((_, index) => selected.has(index)).flatMap(removedOf)
  const total = removed.reduce((sum, { start, end }) => sum + end - start, 0)

  async function cut(before: Blob): Promise<void> {
    const own = ++run.current
    setStage('cutting')
    setPercent(0)
    try {
      const { writeFilm } = await import('~/modules/create/shortVideos/film/writeFilm')
      const onProgress = (part: number) => run.current === own && setPercent(part * 100)
      const { blob, audioLost } = await writeFilm(before, { cuts: removed, onProgress })
      if (run.current !== own) return
      if (audioLost) throw new Error(t('sound.lost', 'This browser can’t write the sound of this video'))
      const undo = await onCut(blob, before, removed)
      const action = { label: t('common:undo', 'Undo'), onClick: () => void undo() }
      showToast({ title: t('sound.cutDone', 'The video is {{length}} shorter', { length: seconds(total) }), action })
      onClose()
    } catch (error) {
      if (run.current !== own) return
      console.warn('[AutoTrimSheet]', error)
      setProblem(reasonOf(error) || t('sound.cutFailed', 'The silences could not be cut'))
      setStage('error')
    }
  }
  const toggle = (index: number) => {
    const next = new Set(selected)
    if (!next.delete(index)) next.add(index)
    setSelected(next)
  }
  return {
    wishes,
    setWishes,
    stage,
    percent,
    problem,
    source,
    ranges,
    selected,
    toggle,
    removed,
    total,
    seconds,
    detect,
    cut,
    goBack: () => setStage('settings'),
    cancel() {
      run.current += 1
      setStage(stage === 'cutting' ? 'review' : 'settings')
    },
  }
}

/** Finds where a film is silent, and cuts out what the person leaves ticked. */
export function AutoTrimSheet(props: Props) {
  const { t } = useTranslation('glinto')
  const trim = useAutoTrim(props)
  const { wishes, setWishes, stage, source, ranges, selected, removed, seconds } = trim
  const player = useRef<HTMLDivElement>(null)
  const play = async ({ start, end }: SilenceRange) => {
    const video = player.current?.querySelector('video')
    if (video) await playStretch(video, Math.max(0, start - 0.5), end + 0.5)
  }
  const busy =
    stage === 'cutting'
      ? t('sound.cutting', 'The silences are being cut')
      : t('sound.detecting', 'Looking for silences')
  const isBusy = stage === 'detecting' || stage === 'cutting'
  return (
    <Sheet
      title={t('sound.silences', 'Cut silences')}
      onClose={props.onClose}
      footer={
        isBusy ? (
          <Button loading={false} onClick={trim.cancel}>
            {t('common:cancel', 'Cancel')}
          </Button>
        ) : stage === 'review' && source ? (
          <>
            <Button onClick={trim.goBack}>{t('common:back', 'Back')}</Button>
            <Button variant="primary" disabled={removed.length === 0} loading={false} onClick={() => trim.cut(source)}>
              {t('sound.cut', 'Cut {{count}}, {{length}} in all', {
                count: removed.length,
                length: seconds(trim.total),
              })}
            </Button>
          </>
        ) : (
          <Button variant="primary" loading={false} onClick={() => trim.detect()}>
            {t('sound.detect', 'Find silences')}
          </Button>
        )
      }
    >
      <div className="grid gap-4 p-4 text-sm">
        {isBusy && (
          <>
            {busy}
            <Progress label={busy} value={trim.percent / 100} />
          </>
        )}
        {stage === 'error' && (
          <p role="alert" className="text-red-text">
            {trim.problem}
          </p>
        )}
        {(stage === 'settings' || stage === 'error') && (
          <>
            <Slider
              label={t('sound.threshold', 'Silence is quieter than')}
              unit="dB"
              min={-60}
              max={-15}
              value={wishes.threshold}
              onChange={(threshold) => setWishes({ ...wishes, threshold })}
            />
            <Slider
              label={t('sound.minimum', 'Silence lasts at least')}
              unit="s"
              min={0.3}
              max={5}
              step={0.1}
              value={wishes.minimum}
              onChange={(minimum) => setWishes({ ...wishes, minimum })}
            />
          </>
        )}
        {stage === 'review' && source && (
          <>
            <div ref={player} className="flex justify-center">
              <DeviceFilmPlayer film={source} size="small" label={t('preview.film', 'Video of this post')} />
            </div>
            <ul className="grid">
              {ranges.map((range, index) => (
                <li key={range.start} className="flex min-h-9 items-center gap-2">
                  <span className="flex-1">
                    <Checkbox
                      label={t('sound.silence', 'Silence of {{length}}', { length: seconds(range.duration) })}
                      value={selected.has(index)}
                      onChange={() => trim.toggle(index)}
                    />
                  </span>
                  <span className="tnum text-xs text-muted-foreground">{clockText(range.start * 1000)}</span>
                  <IconButton
                    size="sm"
                    icon={Play}
                    label={t('sound.play', 'Play it')}
                    onClick={() => void play(range)}
                  />
                </li>
              ))}
            </ul>
          </>
        )}
      </div>
    </Sheet>
  )
}
