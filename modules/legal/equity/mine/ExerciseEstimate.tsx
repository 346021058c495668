import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import type { LegalEntity } from '~/shared/companies/companies'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Sheet } from '~/shared/ui/Sheet'
import { exercisable } from '~/modules/legal/equity/equity'
import { useShareFormat } from '~/modules/legal/equity/useEquity'
import { estimateExerciseTax } from './exerciseTax'
import type { MyGrant } from './mySharesData'
import { taxRegionOf, taxRegions, unitedStates } from './taxFigures'

type Props = { grant: MyGrant; company: LegalEntity | undefined; onClose: () => void }

/** What the holder would owe for turning options into shares. Nothing of it is stored. */
export function ExerciseEstimate({ grant, company, onClose }: Props) {
  const { t, i18n } = useTranslation('equity')
  const currency = company?.currency || 'EUR'
  const { values, field } = useForm({
    shares: (exercisable(grant) || null) as number | null,
    fmv: null as number | null,
    region: taxRegionOf(company?.jurisdiction) ?? taxRegionOf(company?.country) ?? 'other',
    exerciseType: 'nso',
    annualIncome: null as number | null,
    stateRate: null as number | null,
  })
  const names = new Intl.DisplayNames([i18n.language], { type: 'region' })
  const regions = [
    ...['US', ...Object.keys(taxRegions)].map((value) => ({ value, label: names.of(value) ?? value })),
    { value: 'other', label: t('estimate.elsewhere', 'Another country') },
  ]
  const estimate = estimateExerciseTax({
    ...values,
    currency,
    exercisePrice: grant.exercise_price,
    usStateRate: (values.stateRate ?? 0) / 100,
  })
  return (
    <Sheet title={t('estimate.title', 'Tax of an exercise')} onClose={onClose}>
      <div className="grid gap-4 px-5 py-4">
        <Select label={t('estimate.region', 'You pay tax in')} options={regions} {...field('region')} />
        {estimate && (
          <>
            <NumberField label={t('shares', 'Shares')} min={0} decimals={0} {...field('shares')} />
            <NumberField
              label={t('estimate.worth', 'What a share is worth')}
              help={t('estimate.worthHelp', 'Your company knows its latest valuation')}
              unit={currency}
              min={0}
              decimals={6}
              {...field('fmv')}
            />
          </>
        )}
        {values.region === 'US' && (
          <>
            <Select
              label={t('estimate.type', 'Kind of options')}
              options={[
                { value: 'nso', label: t('estimate.nso', 'Non-qualified (NSO)') },
                { value: 'iso', label: t('estimate.iso', 'Incentive (ISO)') },
              ]}
              {...field('exerciseType')}
            />
            <NumberField
              label={t('estimate.income', 'Your other income this year')}
              unit={currency}
              min={0}
              {...field('annualIncome')}
            />
            <NumberField
              label={t('estimate.state', 'Tax rate of your state')}
              unit="%"
              min={0}
              max={20}
              {...field('stateRate')}
            />
          </>
        )}
        {!estimate && (
          <p className="text-sm text-muted-foreground">
            {t('estimate.unknown', 'We have no tax figures for this country, so there is no estimate.')}
          </p>
        )}
        {estimate && values.shares && values.fmv ? <Estimate estimate={estimate} currency={currency} /> : null}
      </div>
    </Sheet>
  )
}

type EstimateProps = { estimate: NonNullable<ReturnType<typeof estimateExerciseTax>>; currency: string }

function Estimate({ estimate, currency }: EstimateProps) {
  const { t } = useTranslation('equity')
  const { money, count, rate } = useShareFormat()
  const line = (label: string, amount: string, isSum = false) => (
    <div
      key={label}
      className={isSum ? 'flex justify-between gap-3 border-t pt-2 font-medium' : 'flex justify-between gap-3'}
    >
      <dt className={isSum ? undefined : 'text-muted-foreground'}>{label}</dt>
      <dd className="tnum">{amount}</dd>
    </div>
  )
  return (
    <section aria-label={t('estimate.result', 'Estimate')} className="grid gap-3 border-t pt-4 text-sm">
      <p>
        <span className="heading tnum text-2xl">{money(estimate.totalTax, currency)}</span>{' '}
        <span className="text-muted-foreground">{t('estimate.tax', 'estimated tax')}</span>
      </p>
      <dl className="grid gap-2">
        {estimate.components.map(({ label, rate: part, amount }) =>
          line(`${t(label.key, label.english)}, ${rate(part * 100)}`, money(amount, currency)),
        )}
        {estimate.amt > 0 && line(t('estimate.amt', 'Alternative minimum tax, at most'), money(estimate.amt, currency))}
        {line(t('estimate.value', 'Value of the shares'), money(estimate.totalFMV, currency), true)}
        {line(t('estimate.cost', 'To pay for them'), money(estimate.exerciseCost, currency))}
        {line(t('estimate.left', 'Left after price and tax'), money(estimate.netProceeds, currency))}
        {line(t('estimate.cover', 'Shares to sell to cover the tax'), count(estimate.sharesToCover))}
      </dl>
      <div className="grid gap-1 text-xs text-muted-foreground">
        <p>
          {t('estimate.year', 'An estimate with the rates of {{year}}, not advice on your taxes.', {
            year: String(estimate.year),
          })}
        </p>
        {estimate.notes.map(({ key, english }) => (
          <p key={key}>{t(key, english, { rate: unitedStates.amtEstimate * 100 })}</p>
        ))}
      </div>
    </section>
  )
}
