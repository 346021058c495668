import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { AmericanRateFields, typedRates, writtenRates } from '~/modules/people/services/tax/AmericanRateFields'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PayrollTaxSettings } from '~/packages/core/payroll/withholding'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { taxSettingsQuery } from './taxData'

/** What pay runs withhold in the United States beside the federal tax, year by year. */
export function AmericanRates({ thisYear, onClose }: { thisYear: number; onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const [year, setYear] = useState(thisYear)
  const settings = useQuery(taxSettingsQuery(useWorkspaceId(), year))
  const title = t('tax.american', 'Other rates of the United States')
  if (!settings.data) {
    return (
      <Dialog title={title} onClose={onClose}>
        <QueryView query={settings} size="panel" skeleton={<Skeleton rows={4} size="panel" />}>
          {() => null}
        </QueryView>
      </Dialog>
    )
  }
  return (
    <RatesForm
      key={year}
      title={title}
      year={year}
      years={[thisYear - 1, thisYear, thisYear + 1]}
      known={settings.data}
      onYear={setYear}
      onClose={onClose}
    />
  )
}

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
  const { field, values } = useForm(() => typedRates(known))
  const save = useMutation({
    mutationFn: async () => {
      const row = {
        workspace_id: caller().workspaceId,
        tax_year: year,
        ...writtenRates(values),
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
        <AmericanRateFields field={field} />
      </div>
    </Dialog>
  )
}
