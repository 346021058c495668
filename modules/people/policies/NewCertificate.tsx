/*
 * Enters a new training record through a create dialog. The form holds the values and checks them,
 * the dialog supplies an id on creation, and the mutation builds the row from both and stores it.
 * On success a message appears and the training records are read again, so lists built on them
 * pick up the new one.
 */
import { useMutation } from '@tanstack/react-query'
import { EmployeePicker } from '~/modules/people/services/EmployeePicker'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useCaller } from '~/shared/records/useCaller'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/** Enters a course or a certificate of somebody. */
export function NewCertificate({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('policies')
  const refresh = useTableRefresh()
  const caller = useCaller()
  // Tells the cost field which currency to show. It is not among the form's values and so is not
  // saved with the record.
  const currency = useWorkspaceCurrency() ?? 'USD'
  // Dates and cost start as null rather than as empty text, and the casts keep their types open
  // for later values. In the checks, false means fine. The date check needs both dates and
  // compares them as text, so they must be written year first; ending on the day of completion is
  // allowed.
  const form = useForm(
    {
      person: null as Option | null,
      title: '',
      category: 'certification',
      provider: '',
      certification_number: '',
      completed_date: null as string | null,
      expiry_date: null as string | null,
      cost: null as number | null,
      notes: '',
    },
    ({ person, title, completed_date, expiry_date }) => ({
      person: !person && t('certificate.nobody', 'Choose a person'),
      title: !title.trim() && t('certificate.nameless', 'Enter a name'),
      expiry_date:
        Boolean(completed_date && expiry_date && expiry_date < completed_date) &&
        t('certificate.turned', 'It cannot end before it begins'),
    }),
  )
  const { values, field } = form
  const add = useMutation({
    // The id comes from the dialog and the write is an upsert, so trying again with the same id
    // after a lost answer does not add a second record.
    mutationFn: async (id: string) => {
      // The table takes an employee id, not the picker's option, so person is split off from the
      // columns.
      const { person, ...columns } = values
      // Order matters: the fields after the spread override it, which is how the trimmed title
      // gets in. Status follows the completion date: with one the record is "completed", without
      // one "in_progress".
      const row = {
        ...writtenValues(columns),
        id,
        workspace_id: caller().workspaceId,
        employee_id: person?.value ?? '',
        title: values.title.trim(),
        category: values.category,
        status: values.completed_date ? 'completed' : 'in_progress',
      }
      await backendClient.from('training_records').upsert(row).throwOnError()
    },
    // The message comes first, then the refresh is awaited, so the promise the dialog holds
    // settles once the refresh is through.
    onSuccess: async () => {
      showToast({ title: t('certificate.added', 'Record added') })
      await refresh('training_records')
    },
    meta: { failureTitle: t('certificate.notAdded', 'Failed to add record') },
  })
  // The dialog gets the promise of mutateAsync, which rejects on failure, so it can tell a stored
  // record from a failed one.
  return (
    <CreateDialog
      title={t('certificate.new', 'New Certificate')}
      action={t('certificate.add', 'Add certificate')}
      form={form}
      onCreate={(id) => add.mutateAsync(id)}
      onClose={onClose}
    >
      <EmployeePicker {...field('person')} required label={t('certificate.person', 'Person')} />
      <TextField {...field('title')} required label={t('name', 'Name')} />
      <Select
        {...field('category')}
        label={t('kind', 'Kind')}
        options={[
          { value: 'certification', label: t('certificate.kind', 'Certificate') },
          { value: 'training', label: t('certificate.course', 'Course') },
          { value: 'license', label: t('certificate.license', 'Licence') },
        ]}
      />
      <TextField {...field('provider')} label={t('certificate.provider', 'Issued by')} />
      <TextField {...field('certification_number')} label={t('certificate.number', 'Number')} />
      <MoneyField {...field('cost')} min={0} currency={currency} label={t('certificate.cost', 'Cost')} />
      <DatePicker {...field('completed_date')} label={t('certificate.from', 'Passed on')} />
      <DatePicker {...field('expiry_date')} label={t('certificate.until', 'Holds until')} />
      <Textarea {...field('notes')} rows={2} label={t('certificate.notes', 'Notes')} />
    </CreateDialog>
  )
}
