import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useStateOptions } from '~/shared/records/states'
import { useForm } from '~/shared/records/useForm'
import { SmartImportButton } from '~/shared/reading/SmartImportButton'
import { PhoneField } from '~/shared/people/PhoneField'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { companyStatuses, type CompanyStatus } from './companies'
import { useCompanyChanges } from './useCompanyChanges'

type Props = { onClose: () => void; onCreated?: () => void }

const empty = {
  name: '',
  website: '',
  industry: '',
  phone: '',
  email: '',
  headquarters: '',
  notes: '',
  status: 'active' as CompanyStatus,
}

export function NewCompanyDialog({ onClose, onCreated }: Props) {
  const { t } = useTranslation('crm')
  const { create } = useCompanyChanges()
  const people = useWorkspacePeople()
  const form = useForm({ ...empty, owner_id: useUserId() as string | null }, ({ name }) => ({
    name: !name.trim() && t('companies.nameless', 'Give the company a name'),
  }))
  const { values, field } = form
  const labels = {
    name: t('name', 'Name'),
    website: t('website', 'Website'),
    industry: t('industry', 'Industry'),
    phone: t('phone', 'Phone'),
    email: t('email', 'Email'),
    headquarters: t('headquarters', 'Headquarters'),
  }
  const text = (name: keyof typeof labels) => ({ ...field(name), label: labels[name] })

  return (
    <CreateDialog
      title={t('companies.newTitle', 'New Company')}
      action={t('companies.create', 'Create company')}
      form={form}
      onCreate={() => create.mutateAsync(values).then(({ _created }) => _created && onCreated?.())}
      onAnother={() => form.reset('status', 'owner_id')}
      onClose={onClose}
    >
      <SmartImportButton
        entityType="company"
        fields={labels}
        existingFormData={values}
        onFieldsExtracted={form.change}
      />
      <div className="sm:col-span-2">
        <TextField {...text('name')} required />
      </div>
      <TextField {...text('website')} type="url" />
      <TextField {...text('industry')} />
      <PhoneField {...text('phone')} />
      <TextField {...text('email')} type="email" />
      <Select {...field('status')} label={t('status', 'Status')} options={useStateOptions(companyStatuses)} />
      <PersonPicker {...field('owner_id')} label={t('owner', 'Owner')} people={people} />
      <div className="sm:col-span-2">
        <TextField {...text('headquarters')} />
      </div>
      <Textarea {...field('notes')} label={t('notes', 'Notes')} />
    </CreateDialog>
  )
}
