/*
 * Creates a tax table or edits a stored one, depending on whether a table was passed in. The
 * fields of the table and those of its source are two separate forms that are checked together and
 * written as one row. Saving refreshes the list before the dialog closes, and a failure leaves the
 * dialog open with what was typed.
 */
import { useMutation } from '@tanstack/react-query'
import { TaxTableFields, useTaxTableForm } from '~/modules/people/services/tax/TaxTableFields'
import { typedTaxTable, writtenTaxTable } from '~/modules/people/services/tax/taxTable'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { requireChanged } from '~/shared/records/requireChanged'
import { Dialog } from '~/shared/ui/Dialog'
import { useToday } from '~/shared/ui/useToday'
import type { PlatformTaxTable } from './payrollTaxesData'
import { SourceFields, useSourceForm } from './Source'

/** A table that workspaces can take over. */
export function PlatformTableDialog({ table, onClose }: { table?: PlatformTaxTable; onClose: () => void }) {
  const { t } = useTranslation('payrollTaxes')
  const year = Number(useToday().slice(0, 4))
  const refresh = useTableRefresh()
  // Without a table the form starts from what typedTaxTable makes of undefined and the current
  // year.
  const form = useTaxTableForm(() => typedTaxTable(table, '', year))
  const source = useSourceForm(table)
  const save = useMutation({
    mutationFn: async () => {
      // Editing keeps the stored state, so saving a table that was switched off does not offer it
      // again; a new one is offered at once.
      const row = {
        ...writtenTaxTable(form.values, year),
        source: source.values.source.trim(),
        checked_on: source.values.checked_on,
        is_active: table?.is_active ?? true,
        ...(table && { id: table.id }),
      }
      const sent = backendClient.from('platform_tax_jurisdictions').upsert(row).select('id')
      requireChanged((await sent.throwOnError()).data)
    },
    // The mutation waits for this promise, so the button keeps loading until the refresh is done.
    onSuccess: async () => {
      await refresh('platform_tax_jurisdictions')
      onClose()
    },
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  return (
    <Dialog
      size="lg"
      title={table ? t('payroll:tax.edit', 'Edit tax table') : t('payroll:tax.new', 'New Tax Table')}
      onClose={onClose}
      action={{
        label: table ? t('common:saveChanges', 'Save changes') : t('payroll:tax.create', 'Create tax table'),
        loading: save.isPending,
        onClick: () => {
          // An array instead of &&, so that the source is checked even when the table has
          // mistakes.
          const isRight = [form.check(), source.check()].every(Boolean)
          if (isRight) save.mutate()
        },
      }}
    >
      <TaxTableFields form={form} />
      <SourceFields form={source} />
    </Dialog>
  )
}
