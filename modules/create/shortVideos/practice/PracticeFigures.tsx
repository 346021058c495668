import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PracticeMetrics } from '~/packages/core/speech/speechMetrics'

type Props = { metrics: PracticeMetrics; before?: PracticeMetrics }

/** How somebody spoke, with what it was the time before. */
export function PracticeFigures({ metrics, before }: Props) {
  const { t, i18n } = useTranslation('glinto')
  const write = (value: number) => value.toLocaleString(i18n.language)
  // Nobody knows them of a take that could not be written down.
  const ofWords = (name: 'wordsPerMinute' | 'pauseCount' | 'fillerWordCount') => (one: PracticeMetrics) =>
    one.totalWords > 0 ? write(one[name]) : '—'
  const figures = [
    { label: t('practice.pace', 'Words a minute'), of: ofWords('wordsPerMinute') },
    { label: t('practice.pauses', 'Pauses'), of: ofWords('pauseCount') },
    { label: t('practice.fillers', 'Filler words'), of: ofWords('fillerWordCount') },
    { label: t('practice.seconds', 'Seconds'), of: (one: PracticeMetrics) => write(one.speakingDuration) },
  ]
  const words = [...new Set(metrics.fillerWords)]
  return (
    <div className="grid gap-2">
      <dl className="grid grid-cols-2 gap-4 sm:grid-cols-4">
        {figures.map(({ label, of }) => (
          <div key={label}>
            <dt className="text-xs text-muted-foreground">{label}</dt>
            <dd className="tnum heading mt-0.5 text-2xl">{of(metrics)}</dd>
            {before && (
              <dd className="tnum text-xs text-muted-foreground">
                {t('practice.before', 'Last time {{value}}', { value: of(before) })}
              </dd>
            )}
          </div>
        ))}
      </dl>
      {words.length > 0 && (
        <p className="text-sm text-muted-foreground">
          {t('practice.fillersSaid', 'You said: {{words}}', {
            words: new Intl.ListFormat(i18n.language, { type: 'unit' }).format(words),
          })}
        </p>
      )}
    </div>
  )
}
