import { useFeatureName } from '~/packages/core/ai/useFeatureName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { currenciesWith } from '~/shared/ui/currencies'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { writeMoney } from '~/shared/ui/money'
import { NumberField } from '~/shared/ui/NumberField'
import { costOfHour, minutesOf, type HumanCost } from './savings'
import { useKeepSavingsSettings } from './savingsData'

type Props = { cost: HumanCost; features: string[]; onClose: () => void }
type Shares = 'integrationTaxPct' | 'subscriptionTaxPct' | 'managementTaxPct' | 'riskTaxPct'

const inPercent = (share: number) => Number((share * 100).toFixed(4))

/** What an hour of the team costs, and how long people would need for what AI does. */
export function HumanCostDialog({ cost, features, onClose }: Props) {
  const { t, i18n } = useTranslation('aiSavings')
  const nameOf = useFeatureName()
  const keep = useKeepSavingsSettings()
  const { values, field, change, check } = useForm(
    {
      rate: (cost.hourlyRateCents / 100) as number | null,
      currency: cost.currency,
      integrationTaxPct: inPercent(cost.integrationTaxPct) as number | null,
      subscriptionTaxPct: inPercent(cost.subscriptionTaxPct) as number | null,
      managementTaxPct: inPercent(cost.managementTaxPct) as number | null,
      riskTaxPct: inPercent(cost.riskTaxPct) as number | null,
      /** Only those that somebody has changed. */
      minutes: {} as Record<string, number | null>,
    },
    ({ rate }) => ({ rate: rate === null && t('rateless', 'Enter what an hour costs') }),
  )
  const changed: HumanCost = {
    ...cost,
    hourlyRateCents: Math.round((values.rate ?? 0) * 100),
    currency: values.currency,
    integrationTaxPct: (values.integrationTaxPct ?? 0) / 100,
    subscriptionTaxPct: (values.subscriptionTaxPct ?? 0) / 100,
    managementTaxPct: (values.managementTaxPct ?? 0) / 100,
    riskTaxPct: (values.riskTaxPct ?? 0) / 100,
  }
  const shares: [Shares, string][] = [
    ['integrationTaxPct', t('integration', 'Tools that work together')],
    ['subscriptionTaxPct', t('subscription', 'Subscriptions')],
    ['managementTaxPct', t('management', 'Management')],
    ['riskTaxPct', t('risk', 'Risk')],
  ]
  const save = () =>
    check() &&
    keep.mutate(
      {
        hourly_rate_cents: changed.hourlyRateCents,
        currency: changed.currency,
        integration_tax_pct: changed.integrationTaxPct,
        subscription_tax_pct: changed.subscriptionTaxPct,
        management_tax_pct: changed.managementTaxPct,
        risk_tax_pct: changed.riskTaxPct,
        // An emptied field goes back to the usual time.
        feature_minutes: Object.fromEntries(
          Object.entries({ ...cost.featureMinutes, ...values.minutes }).filter(([, minutes]) => minutes !== null),
        ) as Record<string, number>,
      },
      { onSuccess: onClose },
    )
  return (
    <Dialog
      title={t('costTitle', 'Change the cost of an hour')}
      text={t('costText', 'An hour costs more than its wage. The overheads are added to the rate.')}
      action={{ label: t('common:saveChanges', 'Save changes'), onClick: save, loading: keep.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <MoneyField
          {...field('rate')}
          required
          label={t('rate', 'Rate per hour')}
          min={0}
          max={1_000_000}
          currency={values.currency}
          currencies={currenciesWith(values.currency)}
          onCurrencyChange={(currency) => change({ currency })}
        />
        <div className="text-sm">
          <p className="font-medium">{t('withOverheads', 'With overheads')}</p>
          <p className="heading tnum mt-1.5 text-xl">
            {writeMoney(costOfHour(changed) / 100, values.currency, i18n.language)}
          </p>
        </div>
        {shares.map(([name, label]) => (
          <NumberField key={name} {...field(name)} label={label} unit="%" min={0} max={1000} decimals={2} />
        ))}
      </div>
      {features.length > 0 && (
        <fieldset className="mt-6 border-t pt-4">
          <legend className="sr-only">{t('minutes', 'Minutes that a person needs')}</legend>
          <p className="mb-3 text-sm font-medium" aria-hidden>
            {t('minutes', 'Minutes that a person needs')}
          </p>
          <div className="grid gap-4 sm:grid-cols-2">
            {features.map((feature) => (
              <NumberField
                key={feature}
                label={nameOf(feature)}
                unit={t('minutesShort', 'min')}
                min={0}
                max={10_000}
                decimals={1}
                value={values.minutes[feature] === undefined ? minutesOf(cost, feature) : values.minutes[feature]}
                onChange={(minutes) =>
                  change(({ minutes: before }) => ({ minutes: { ...before, [feature]: minutes } }))
                }
              />
            ))}
          </div>
        </fieldset>
      )}
    </Dialog>
  )
}
