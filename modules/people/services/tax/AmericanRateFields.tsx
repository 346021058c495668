import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PayrollTaxSettings } from '~/packages/core/payroll/withholding'
import type { useForm } from '~/shared/records/useForm'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'

/** Rates are kept as fractions, and typed in percent. */
const percent = (rate: number | null) => (rate === null ? null : Number((rate * 100).toPrecision(12)))
const fraction = (rate: number | null) => (rate === null ? null : Number((rate / 100).toPrecision(12)))

const changeRates = (
  rates: PayrollTaxSettings,
  change: (rate: number | null) => number | null,
): PayrollTaxSettings => ({
  social_security_rate: change(rates.social_security_rate),
  social_security_wage_base: rates.social_security_wage_base,
  medicare_rate: change(rates.medicare_rate),
  additional_medicare_rate: change(rates.additional_medicare_rate),
  additional_medicare_threshold: rates.additional_medicare_threshold,
  state_tax_rate: change(rates.state_tax_rate),
  local_tax_rate: change(rates.local_tax_rate),
})
export const typedRates = (stored: PayrollTaxSettings) => changeRates(stored, percent)
export const writtenRates = (typed: PayrollTaxSettings) => changeRates(typed, fraction)

/** What is withheld in the United States beside the federal tax. */
export function AmericanRateFields({ field }: { field: ReturnType<typeof useForm<PayrollTaxSettings>>['field'] }) {
  const { t } = useTranslation('payroll')
  const rate = { unit: '%', min: 0, max: 100, decimals: 3 }
  const money = { min: 0, currency: 'USD' }
  return (
    <>
      <NumberField {...field('state_tax_rate')} {...rate} label={t('line.state', 'State tax')} />
      <NumberField {...field('local_tax_rate')} {...rate} label={t('line.local', 'Local tax')} />
      <NumberField {...field('social_security_rate')} {...rate} label={t('line.socialSecurity', 'Social security')} />
      <MoneyField
        {...field('social_security_wage_base')}
        {...money}
        label={t('tax.upTo', 'Social security up to a year’s pay of')}
      />
      <NumberField {...field('medicare_rate')} {...rate} label={t('line.medicare', 'Medicare')} />
      <NumberField
        {...field('additional_medicare_rate')}
        {...rate}
        label={t('line.additionalMedicare', 'Additional Medicare')}
      />
      <MoneyField
        {...field('additional_medicare_threshold')}
        {...money}
        label={t('tax.above', 'Additional Medicare above')}
      />
    </>
  )
}
