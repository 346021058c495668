import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DataQualityResult } from '~/packages/core/customers/dataQuality'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'

const toneOf = (score: number): Tone => (score >= 90 ? 'green' : score >= 70 ? 'amber' : 'red')

/** The score with what it follows from. */
export function QualityScore({ result: { qualityScore, summary } }: { result: DataQualityResult }) {
  const { t, i18n } = useTranslation('crm')
  const { high, medium, low, recordsScanned } = summary
  const write = (count: number) => count.toLocaleString(i18n.language)
  const weights: [label: string, count: number, tone: Tone][] = [
    [t('quality.high', 'Serious'), high, 'red'],
    [t('quality.medium', 'Worth fixing'), medium, 'amber'],
    [t('quality.low', 'Small things'), low, 'neutral'],
  ]
  return (
    <section className="flex flex-wrap items-end gap-x-12 gap-y-5" aria-label={t('quality.score', 'Data quality')}>
      <div className="w-full sm:w-72">
        <p className="flex items-baseline gap-2">
          <output className="heading tnum text-3xl">
            {(qualityScore / 100).toLocaleString(i18n.language, { style: 'percent' })}
          </output>
          <span className="text-sm text-muted-foreground">
            {t('quality.scanned', {
              count: recordsScanned,
              defaultValue_one: '{{number}} record checked',
              defaultValue_other: '{{number}} records checked',
              number: write(recordsScanned),
            })}
          </span>
        </p>
        <div aria-hidden className="mt-2 h-1.5 overflow-hidden rounded-full bg-muted">
          <div
            style={{ width: `${qualityScore}%` }}
            className={classes('h-full rounded-full', toneClasses[toneOf(qualityScore)].solid)}
          />
        </div>
      </div>
      <dl className="flex gap-8">
        {weights.map(([label, count, tone]) => (
          <div key={label}>
            <dt className="flex items-center gap-1.5 text-xs text-muted-foreground">
              <span aria-hidden className={classes('size-1.5 rounded-full', toneClasses[tone].solid)} />
              {label}
            </dt>
            <dd className="heading tnum mt-0.5 text-xl">{write(count)}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
}
