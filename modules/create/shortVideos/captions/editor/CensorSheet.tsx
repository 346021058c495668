import { Plus, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { clockText } from '~/shared/recording/clockText'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { RangeTrack } from '~/shared/ui/RangeTrack'
import { newRegion } from './blurRegions'
import type { CaptionPlayer } from './captionPlayer'
import type { Censoring } from './useCensoring'

type Props = {
  censoring: Censoring
  player: CaptionPlayer
  duration: number
  chosen: string | undefined
  onChoose: (id: string | undefined) => void
  onClose: () => void
}

/** In the place of the looks: what is bleeped and blurred. Words are chosen in their strip, fields drawn on the film. */
export function CensorSheet({ censoring, player, duration, chosen, onChoose, onClose }: Props) {
  const { t } = useTranslation('glinto')
  const { stage, progress, problem, selected, regions, setRegions } = censoring
  const title = t('captions.bleepAndBlur', 'Bleep and blur')
  if (stage === 'processing')
    return (
      <section aria-label={title} className="grid gap-3 text-sm">
        {t('captions.hiding', 'The video is being bleeped and blurred')}
        <Progress label={t('captions.hiding', 'The video is being bleeped and blurred')} value={progress / 100} />
        <Button loading={false} onClick={censoring.cancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
      </section>
    )
  return (
    <section aria-label={title} className="grid gap-5 text-sm">
      <h2 className="heading text-lg">{title}</h2>
      {stage === 'error' && (
        <p role="alert" className="text-red-text">
          {problem}
        </p>
      )}
      <div className="grid gap-1">
        <h3 className="font-medium">
          {t('captions.bleepedWords', '{{count}} words bleeped', {
            count: selected.size,
            defaultValue_one: '{{count}} word bleeped',
          })}
        </h3>
        <p className="text-muted-foreground">{t('captions.bleepHelp', 'Press the words below the video.')}</p>
      </div>
      <div className="grid gap-2">
        <h3 className="font-medium">{t('captions.fields', 'Blurred fields')}</h3>
        <p className="text-muted-foreground">{t('captions.fieldHelp', 'Draw a field over what nobody should see.')}</p>
        <ul>
          {regions.map(({ id, startTime, endTime }, index) => (
            <li key={id} className="flex items-center gap-1">
              <button
                type="button"
                aria-pressed={id === chosen}
                onClick={() => {
                  onChoose(id)
                  player.seek(startTime)
                }}
                className="flex min-h-9 flex-1 items-center justify-between rounded-md px-2 hover:bg-hover aria-pressed:bg-primary-soft"
              >
                {t('captions.fieldNumber', 'Field {{number}}', { number: index + 1 })}
                <span className="tnum text-muted-foreground">
                  {clockText(startTime * 1000)}–{clockText(endTime * 1000)}
                </span>
              </button>
              <IconButton
                size="sm"
                icon={Trash2}
                label={t('captions.removeField', 'Remove field {{number}}', { number: index + 1 })}
                onClick={() => setRegions(regions.filter((one) => one.id !== id))}
              />
            </li>
          ))}
        </ul>
        <Button
          icon={Plus}
          onClick={() => {
            const next = newRegion(player.time.get(), duration)
            setRegions([...regions, next])
            onChoose(next.id)
          }}
        >
          {t('captions.addField', 'Add field')}
        </Button>
      </div>
      <div className="flex gap-2">
        <Button variant="primary" loading={false} onClick={censoring.apply}>
          {t('captions.apply', 'Apply')}
        </Button>
        <Button onClick={onClose}>{t('common:cancel', 'Cancel')}</Button>
      </div>
    </section>
  )
}

type TimeProps = Pick<Props, 'censoring' | 'player' | 'duration' | 'chosen'>

/** For how long the chosen field is blurred: a line as long as the film, whose ends are dragged. */
export function FieldTime({ censoring, player, duration, chosen }: TimeProps) {
  const { t } = useTranslation('glinto')
  const { stage, regions, setRegions } = censoring
  const region = regions.find(({ id }) => id === chosen)
  if (!region || stage === 'processing') return null
  return (
    <div className="px-4 pb-3">
      <RangeTrack
        startLabel={t('captions.fieldStart', 'Blurred from')}
        endLabel={t('captions.fieldEnd', 'Blurred until')}
        value={{ start: region.startTime, end: region.endTime }}
        onChange={({ start, end }) => {
          player.seek(start === region.startTime ? end : start)
          setRegions(regions.map((one) => (one.id === chosen ? { ...one, startTime: start, endTime: end } : one)))
        }}
        max={duration}
        least={0.1}
        textOf={(value) => clockText(value * 1000)}
      />
    </div>
  )
}
