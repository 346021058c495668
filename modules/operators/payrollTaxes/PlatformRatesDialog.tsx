/*
 * Edits or adds the American rates of one year. The input is spread over three forms, for the
 * year, the rates and the source, which are checked together and merged into one row on saving.
 * After a successful save the list is refreshed first and the dialog closed second.
 */
import { useMutation } from '@tanstack/react-query'
import { AmericanRateFields, typedRates, writtenRates } from '~/modules/people/services/tax/AmericanRateFields'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usualTaxSettings } from '~/packages/core/payroll/withholding'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { requireChanged } from '~/shared/records/requireChanged'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { useToday } from '~/shared/ui/useToday'
import type { PlatformRates } from './payrollTaxesData'
import { SourceFields, useSourceForm } from './Source'

/** What is withheld in the United States in a year, where a workspace has set nothing else. */
export function PlatformRatesDialog({ rates, onClose }: { rates?: PlatformRates; onClose: () => void }) {
  const { t } = useTranslation('payrollTaxes')
  // Relies on the day starting with a four-digit year: "2025-03-14" gives 2025.
  const thisYear = Number(useToday().slice(0, 4))
  const refresh = useTableRefresh()
  // The rule yields false for a good year and the message for null or 0.
  const year = useForm<{ tax_year: number | null }>({ tax_year: rates?.tax_year ?? thisYear }, ({ tax_year }) => ({
    tax_year: !tax_year && t('payroll:tax.noYear', 'Enter a year'),
  }))
  // A new year starts from the usual settings, so nobody has to type all rates from nothing.
  const { field, values } = useForm(() => typedRates(rates ?? usualTaxSettings))
  const source = useSourceForm(rates)
  const save = useMutation({
    mutationFn: async () => {
      // The id is added for stored rates alone: with it the upsert meets the existing row, without
      // it the row goes in as a new one. The fallback to this year covers the null that the form's
      // type allows.
      const row = {
        ...writtenRates(values),
        country_code: 'US',
        tax_year: year.values.tax_year ?? thisYear,
        source: source.values.source.trim(),
        checked_on: source.values.checked_on,
        ...(rates && { id: rates.id }),
      }
      const sent = backendClient.from('platform_payroll_tax_defaults').upsert(row).select('id')
      // Selecting the id makes the answer carry the written rows, which is what requireChanged
      // looks at; throwOnError turns an error in the answer into a failed mutation.
      requireChanged((await sent.throwOnError()).data)
    },
    onSuccess: async () => {
      await refresh('platform_payroll_tax_defaults')
      onClose()
    },
    meta: { failureTitle: t('ratesNotSaved', 'There are rates for this year already, or they could not be saved') },
  })
  return (
    <Dialog
      title={t('rates', 'Rates of the United States')}
      onClose={onClose}
      action={{
        label: t('payroll:tax.saveRates', 'Save rates'),
        loading: save.isPending,
        onClick: () => {
          // Both checks run while the array is built, before every looks at the results. Joined
          // with && the source would go unchecked whenever the year is wrong.
          const isRight = [year.check(), source.check()].every(Boolean)
          if (isRight) save.mutate()
        },
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <NumberField
          {...year.field('tax_year')}
          required
          isYear
          min={2000}
          max={2100}
          decimals={0}
          label={t('payroll:tax.year', 'Year')}
        />
        <AmericanRateFields field={field} />
      </div>
      <SourceFields form={source} />
    </Dialog>
  )
}
