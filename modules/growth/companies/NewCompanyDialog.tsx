import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useStateOptions } from '~/shared/records/states'
import { SmartImportButton } from '~/shared/reading/SmartImportButton'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { companyStatuses, type CompanyStatus } from './companies'
import { useCompanyChanges } from './useCompanyChanges'

type Props = { onClose: () => void; onCreated?: () => void }

const emptyForm = { name: '', website: '', industry: '', phone: '', email: '', headquarters: '', notes: '' }

export function NewCompanyDialog({ onClose, onCreated }: Props) {
  const { t } = useTranslation('crm')
  const { create } = useCompanyChanges()
  const people = useWorkspacePeople()
  const statuses = useStateOptions(companyStatuses)
  const [form, setForm] = useState(emptyForm)
  const [status, setStatus] = useState<CompanyStatus>('active')
  const [owner_id, setOwner] = useState<string | null>(useUserId())
  const [isTried, setTried] = useState(false)
  const isNameless = !form.name.trim()
  const field = (name: keyof typeof emptyForm) => ({
    value: form[name],
    onChange: (value: string) => setForm((before) => ({ ...before, [name]: value })),
    autoComplete: 'off',
  })
  async function save() {
    const { _created } = await create.mutateAsync({ ...form, status, owner_id })
    if (_created) onCreated?.()
  }

  return (
    <CreateDialog
      title={t('companies.newTitle', 'New Company')}
      action={t('companies.create', 'Create company')}
      onCreate={() => {
        setTried(true)
        return isNameless ? undefined : save()
      }}
      onAnother={() => {
        setForm(emptyForm)
        setTried(false)
      }}
      onClose={onClose}
    >
      <SmartImportButton
        entityType="company"
        fields={{
          name: t('name', 'Name'),
          website: t('website', 'Website'),
          industry: t('industry', 'Industry'),
          phone: t('phone', 'Phone'),
          email: t('email', 'Email'),
          headquarters: t('headquarters', 'Headquarters'),
        }}
        existingFormData={form}
        onFieldsExtracted={(values) => setForm((before) => ({ ...before, ...values }))}
      />
      <div className="sm:col-span-2">
        <TextField
          {...field('name')}
          label={t('name', 'Name')}
          required
          problem={isTried && isNameless ? t('companies.nameless', 'Give the company a name') : undefined}
        />
      </div>
      <TextField {...field('website')} label={t('website', 'Website')} type="url" />
      <TextField {...field('industry')} label={t('industry', 'Industry')} />
      <TextField {...field('phone')} label={t('phone', 'Phone')} type="tel" />
      <TextField {...field('email')} label={t('email', 'Email')} type="email" />
      <Select label={t('status', 'Status')} options={statuses} value={status} onChange={setStatus} />
      <PersonPicker label={t('owner', 'Owner')} people={people} value={owner_id} onChange={setOwner} />
      <div className="sm:col-span-2">
        <TextField {...field('headquarters')} label={t('headquarters', 'Headquarters')} />
      </div>
      <div className="sm:col-span-2">
        <Textarea {...field('notes')} label={t('notes', 'Notes')} />
      </div>
    </CreateDialog>
  )
}
