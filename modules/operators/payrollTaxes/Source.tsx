/*
 * Gives both dialogs the same two inputs, where figures were published and when they were
 * compared, as a hook for the state and a component for the fields. The dialog calls the hook,
 * hands the form to the component and reads the values when saving.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'

type Source = { source: string | null; checked_on: string | null }

/** Where figures come from, and when somebody has held them against that. */
export function useSourceForm(stored?: Source) {
  const { t } = useTranslation('payrollTaxes')
  // Both are required: a rule gives false when all is well and the message otherwise. A source of
  // spaces counts as missing, since it is trimmed first.
  return useForm(
    () => ({ source: stored?.source ?? '', checked_on: stored ? stored.checked_on : null }),
    ({ source, checked_on }) => ({
      source: !source.trim() && t('noSource', 'Say where the tax office has published this'),
      checked_on: !checked_on && t('noDay', 'Say when you compared both'),
    }),
  )
}

export function SourceFields({ form: { field } }: { form: ReturnType<typeof useSourceForm> }) {
  const { t } = useTranslation('payrollTaxes')
  // Caps the picker, because a comparison cannot lie in the future.
  const today = useToday()
  return (
    <div className="mt-5 grid gap-4 border-t pt-5 sm:grid-cols-2">
      <TextField
        {...field('source')}
        required
        label={t('source', 'Source')}
        help={t('sourceHelp', 'The page of the tax office')}
      />
      <DatePicker {...field('checked_on')} required max={today} label={t('checkedOn', 'Compared with it on')} />
    </div>
  )
}
