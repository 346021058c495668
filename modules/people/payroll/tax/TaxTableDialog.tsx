import { useMutation } from '@tanstack/react-query'
import { TaxTableFields, useTaxTableForm } from '~/modules/people/services/tax/TaxTableFields'
import { typedTaxTable, writtenTaxTable } from '~/modules/people/services/tax/taxTable'
import { usePlatformTaxJurisdictions } from '~/modules/people/services/usePlatformTaxJurisdictions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import type { PayTaxTable } from './taxData'

type Props = { table?: PayTaxTable; country: string; year: number; onClose: () => void }

/** A scale for one country and year. It can begin from one that the platform knows. */
export function TaxTableDialog({ table, country, year, onClose }: Props) {
  const { t } = useTranslation('payroll')
  const caller = useCaller()
  const refresh = useTableRefresh()
  const { jurisdictions } = usePlatformTaxJurisdictions()
  const form = useTaxTableForm(() => typedTaxTable(table, country, year))
  const { values, change } = form
  const save = useMutation({
    mutationFn: async () => {
      const row = {
        ...writtenTaxTable(values, year),
        workspace_id: caller().workspaceId,
        // Whoever corrects a table that was switched off wants to use it.
        is_active: true,
        ...(table && { id: table.id }),
      }
      requireChanged(
        (await backendClient.from('payroll_tax_jurisdictions').upsert(row).select('id').throwOnError()).data,
      )
    },
    onSuccess: async () => {
      await refresh('payroll_tax_jurisdictions')
      onClose()
    },
    meta: {
      failureTitle: t(
        'tax.notSaved',
        'There is a table for this country, year and category already, or it could not be saved',
      ),
    },
  })
  const loadPreset = (id: string) => {
    const preset = jurisdictions.find((one) => one.id === id)
    if (!preset) return
    const { category: _, ...known } = typedTaxTable(preset, country, year)
    change((before) => ({
      ...known,
      name: known.name || before.name,
      region_code: known.region_code || before.region_code,
      standard_deduction: known.standard_deduction ?? before.standard_deduction,
      personal_exemption: known.personal_exemption ?? before.personal_exemption,
      brackets: preset.brackets ? known.brackets : before.brackets,
      employee: preset.employee_contributions ? known.employee : before.employee,
      employer: preset.employer_contributions ? known.employer : before.employer,
    }))
    showToast({ title: t('tax.presetLoaded', 'Preset loaded') })
  }
  return (
    <Dialog
      size="lg"
      title={table ? t('tax.edit', 'Edit tax table') : t('tax.new', 'New Tax Table')}
      onClose={onClose}
      action={{
        label: table ? t('common:saveChanges', 'Save changes') : t('tax.create', 'Create tax table'),
        loading: save.isPending,
        onClick: () => {
          if (form.check()) save.mutate()
        },
      }}
    >
      <TaxTableFields
        form={form}
        first={
          jurisdictions.length > 0 && (
            <Select
              label={t('tax.preset', 'Begin from')}
              placeholder={t('tax.presetNone', 'An empty table')}
              options={jurisdictions.map(({ id, name, country_code, tax_year }) => ({
                value: id,
                label: `${name ?? country_code}, ${tax_year}`,
              }))}
              value={null}
              onChange={loadPreset}
            />
          )
        }
      />
    </Dialog>
  )
}
