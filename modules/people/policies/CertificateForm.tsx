/*
 * Shows one form for both entering and editing a training record. An existing record fills the
 * starting values, otherwise defaults do; the form state checks them and RecordForm hands back an
 * id when it is time to save. The mutation turns the values into a table row and upserts it under
 * that id, so adding and editing share one path. Afterwards the training records are read again.
 */
import { useMutation } from '@tanstack/react-query'
import { EmployeePicker } from '~/shared/people/EmployeePicker'
import type { TrainingRecord } from '~/modules/people/services/policies'
import { RecordForm } from '~/modules/people/services/RecordForm'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useCaller } from '~/shared/records/useCaller'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/** A course or a certificate of somebody. */
export function CertificateForm({ record, onClose }: { record?: TrainingRecord; onClose: () => void }) {
  const { t } = useTranslation('policies')
  const refresh = useTableRefresh()
  const caller = useCaller()
  // Used to show the cost field; the currency is not part of the saved values. Dollars stand in
  // while the workspace has none to give.
  const currency = useWorkspaceCurrency() ?? 'USD'
  // The second function returns a message for a field that is wrong and false for one that is
  // fine. Dates are compared as text, which works as long as they are written year first. Equal
  // dates pass, and so does a record with just one of them. A name of mere spaces counts as
  // missing.
  const form = useForm(
    {
      person: (record ? { value: record.employee.id, label: record.employee.legal_name } : null) as Option | null,
      title: record?.title ?? '',
      category: record?.category ?? 'certification',
      provider: record?.provider ?? '',
      certification_number: record?.certification_number ?? '',
      completed_date: record?.completed_date ?? null,
      expiry_date: record?.expiry_date ?? null,
      cost: record?.cost ?? null,
      notes: record?.notes ?? '',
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
    mutationFn: async (id: string) => {
      // The picked person is an option with id and label, not a column, so it is taken out here
      // and its value goes into employee_id.
      const { person, ...columns } = values
      // The spread comes first so that the lines after it win: the trimmed title replaces the
      // typed one. With just an expiry date the status is "completed"; with neither date it is
      // "in_progress".
      const row = {
        ...writtenValues(columns),
        id,
        workspace_id: caller().workspaceId,
        employee_id: person?.value ?? '',
        title: values.title.trim(),
        category: values.category,
        // What is valid until some day has been passed, whether or not somebody knows when.
        status: values.completed_date || values.expiry_date ? 'completed' : 'in_progress',
      }
      await backendClient.from('training_records').upsert(row).throwOnError()
    },
    // The message appears for new records alone. Because the refresh is awaited, the promise given
    // to RecordForm settles after it.
    onSuccess: async () => {
      if (!record) showToast({ title: t('certificate.added', 'Record added') })
      await refresh('training_records')
    },
    meta: { failureTitle: t('certificate.notAdded', 'Failed to add record') },
  })
  // Passing mutateAsync rather than mutate gives RecordForm a promise that rejects when saving
  // fails.
  return (
    <RecordForm
      edited={record && { id: record.id, name: record.title }}
      title={t('certificate.new', 'New Certificate')}
      action={t('certificate.add', 'Add certificate')}
      form={form}
      onSave={(id) => add.mutateAsync(id)}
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
          { value: 'license', label: t('certificate.license', 'License') },
        ]}
      />
      <TextField {...field('provider')} label={t('certificate.provider', 'Issued by')} />
      <TextField {...field('certification_number')} label={t('certificate.number', 'Number')} />
      <MoneyField {...field('cost')} min={0} currency={currency} label={t('certificate.cost', 'Cost')} />
      <DatePicker {...field('completed_date')} label={t('certificate.from', 'Passed on')} />
      <DatePicker {...field('expiry_date')} label={t('certificate.until', 'Valid until')} />
      <Textarea {...field('notes')} rows={2} label={t('certificate.notes', 'Notes')} />
    </RecordForm>
  )
}
