import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PayrollTaxSettings } from '~/packages/core/payroll/withholding'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Skeleton } from '~/shared/ui/Skeleton'
import { taxSettingsQuery } from './taxData'

/** What pay runs withhold in the United States beside the federal tax, year by year. */
export function AmericanRates({ thisYear, onClose }: { thisYear: number; onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const [year, setYear] = useState(thisYear)
  const { data: known } = useQuery(taxSettingsQuery(useWorkspaceId(), year))
  const title = t('tax.american', 'Other rates of the United States')
  if (!known) {
    return (
      <Dialog title={title} onClose={onClose}>
        <Skeleton rows={4} size="panel" />
      </Dialog>
    )
  }
  return (
    <RatesForm
      key={year}
      title={title}
      year={year}
      years={[thisYear - 1, thisYear, thisYear + 1]}
      known={known}
      onYear={setYear}
      onClose={onClose}
    />
  )
}

/** Rates are kept as fractions, and typed in percent. */
const percent = (rate: number | null) => (rate === null ? null : Number((rate * 100).toPrecision(12)))
const fraction = (rate: number | null) => (rate === null ? null : Number((rate / 100).toPrecision(12)))

type FormProps = {
  title: string
  year: number
  years: number[]
  known: PayrollTaxSettings
  onYear: (year: number) => void
  onClose: () => void
}

function RatesForm({ title, year, years, known, onYear, onClose }: FormProps) {
  const { t } = useTranslation('payroll')
  const caller = useCaller()
  const refresh = useTableRefresh()
  const { field, values } = useForm<PayrollTaxSettings>(() => ({
    social_security_rate: percent(known.social_security_rate),
    social_security_wage_base: known.social_security_wage_base,
    medicare_rate: percent(known.medicare_rate),
    additional_medicare_rate: percent(known.additional_medicare_rate),
    additional_medicare_threshold: known.additional_medicare_threshold,
    state_tax_rate: percent(known.state_tax_rate),
    local_tax_rate: percent(known.local_tax_rate),
  }))
  const save = useMutation({
    mutationFn: async () => {
      const row = {
        workspace_id: caller().workspaceId,
        tax_year: year,
        social_security_rate: fraction(values.social_security_rate),
        social_security_wage_base: values.social_security_wage_base,
        medicare_rate: fraction(values.medicare_rate),
        additional_medicare_rate: fraction(values.additional_medicare_rate),
        additional_medicare_threshold: values.additional_medicare_threshold,
        state_tax_rate: fraction(values.state_tax_rate),
        local_tax_rate: fraction(values.local_tax_rate),
      }
      const sent = backendClient.from('payroll_tax_settings').upsert(row, { onConflict: 'workspace_id,tax_year' })
      requireChanged((await sent.select('id').throwOnError()).data)
    },
    onSuccess: async () => {
      await refresh('payroll_tax_settings', 'pay_runs')
      onClose()
    },
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  const rate = { unit: '%', min: 0, max: 100, decimals: 3 }
  const money = { min: 0, currency: 'USD' }
  return (
    <Dialog
      title={title}
      onClose={onClose}
      action={{ label: t('tax.saveRates', 'Save rates'), loading: save.isPending, onClick: () => save.mutate() }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          label={t('tax.year', 'Year')}
          options={years.map((one) => ({ value: String(one), label: String(one) }))}
          value={String(year)}
          onChange={(next) => onYear(Number(next))}
        />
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
      </div>
    </Dialog>
  )
}
