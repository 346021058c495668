import { useQuery } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useId, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CompanyPicker } from '~/modules/growth/services/CompanyPicker'
import { contactAddress, contactName } from '~/modules/growth/services/contact'
import { companyOption, newCompany } from '~/modules/growth/services/pickedCompany'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useStateOptions } from '~/shared/records/states'
import { SmartImportButton } from '~/shared/reading/SmartImportButton'
import type { FieldValues } from '~/shared/reading/SmartImportDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { PhoneField } from '~/shared/people/PhoneField'
import { AiSuggestionChip } from '~/shared/ui/AiSuggestionChip'
import { IconButton } from '~/shared/ui/IconButton'
import type { Option } from '~/shared/ui/options'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { checkContactEmail } from './checkContactEmail'
import { contactStatuses, type ContactStatus } from '~/modules/growth/services/contactList'
import { useContactChanges } from './useContactChanges'

type Props = {
  /** Where the person works, if that is known from the page. */
  company?: Option | null
  onClose: () => void
  onCreated?: () => void
}

const emptyForm = {
  first_name: '',
  last_name: '',
  email: '',
  phone: '',
  job_title: '',
  lead_source: '',
  notes: '',
  lead_status: 'new' as ContactStatus,
}

export function NewContactDialog({ company: firstCompany = null, onClose, onCreated }: Props) {
  const { t } = useTranslation('crm')
  const { create } = useContactChanges()
  const othersId = useId()
  const statuses = useStateOptions(contactStatuses)
  const control = useForm({ ...emptyForm, company: firstCompany }, (typed) => ({
    first_name:
      ![typed.first_name, typed.last_name, typed.email, typed.phone].some((text) => text.trim()) &&
      t('contacts.nameless', 'Enter a name, an email or a phone number'),
  }))
  const { values: form, change, field } = control
  const { company } = form
  /** Further people of a document, who are made along. */
  const [others, setOthers] = useState<{ id: string; values: FieldValues }[]>([])
  /** The address as it was when the field was last left. */
  const [leftEmail, setLeftEmail] = useState('')
  const check = useQuery(checkContactEmail(useWorkspaceId(), leftEmail))
  const found = leftEmail ? check.data : undefined

  const startOver = () => {
    control.reset('lead_status', 'lead_source', 'company')
    setLeftEmail('')
    setOthers([])
  }
  async function save(id: string) {
    await create.mutateAsync({ ...writtenValues(form), id, first_name: form.first_name.trim() })
    for (const other of others) {
      const { company: employer, ...person } = other.values
      await create.mutateAsync({ ...person, id: other.id, company: employer ? newCompany(employer) : null })
    }
    onCreated?.()
  }

  return (
    <CreateDialog
      title={t('contacts.newTitle', 'New Contact')}
      action={t('contacts.create', 'Create contact')}
      form={control}
      onCreate={save}
      onAnother={startOver}
      onClose={onClose}
    >
      <SmartImportButton
        entityType="contact"
        fields={{
          first_name: t('firstName', 'First name'),
          last_name: t('lastName', 'Last name'),
          email: t('email', 'Email'),
          phone: t('phone', 'Phone'),
          company: t('company', 'Company'),
          job_title: t('jobTitle', 'Job title'),
        }}
        existingFormData={{ ...form, company: company?.label ?? '' }}
        onFieldsExtracted={({ company: employer, ...texts }) => {
          change({ ...texts, ...(employer && { company: newCompany(employer) }) })
          if (texts.email) setLeftEmail(texts.email)
        }}
        onOverflowItems={(people) =>
          setOthers([...others, ...people.map((values) => ({ id: crypto.randomUUID(), values }))])
        }
      />
      <TextField {...field('first_name')} label={t('firstName', 'First name')} />
      <TextField {...field('last_name')} label={t('lastName', 'Last name')} />
      <div className="grid content-start gap-1.5">
        <TextField
          {...field('email')}
          label={t('email', 'Email')}
          type="email"
          onBlur={() => setLeftEmail(form.email)}
        />
        {found?.duplicate && (
          <output className="flex flex-wrap items-center gap-x-1.5 text-xs text-amber-text">
            {t('contacts.exists', 'This address already belongs to')}
            <RecordLink
              name={contactName(found.duplicate)}
              href={contactAddress(found.duplicate.id)}
              url={found.duplicate.avatar_url}
            />
          </output>
        )}
      </div>
      <PhoneField {...field('phone')} label={t('phone', 'Phone')} />
      <div className="grid content-start gap-1.5">
        <CompanyPicker {...field('company')} label={t('company', 'Company')} />
        {found?.company && !company && (
          <AiSuggestionChip
            value={found.company.companyName}
            onApply={() =>
              change({
                company: companyOption({
                  id: found.company!.companyId,
                  name: found.company!.companyName,
                  logo_url: null,
                }),
              })
            }
          />
        )}
      </div>
      <TextField {...field('job_title')} label={t('jobTitle', 'Job title')} />
      <Select {...field('lead_status')} label={t('status', 'Status')} options={statuses} />
      <TextField {...field('lead_source')} label={t('source', 'Source')} />
      <Textarea {...field('notes')} label={t('notes', 'Notes')} />
      {others.length > 0 && (
        <section aria-labelledby={othersId} className="sm:col-span-2">
          <h3 id={othersId} className="mb-1.5 text-sm font-medium">
            {t('contacts.along', 'Created along with this contact')}
          </h3>
          <ul className="divide-y rounded-md border">
            {others.map(({ id, values }) => {
              const { first_name, last_name, email, phone, company: employer } = values
              const name = [first_name, last_name].filter(Boolean).join(' ') || email || phone
              return (
                <li key={id} className="flex h-10 items-center gap-3 ps-3 pe-1 text-sm">
                  <span className="min-w-0 flex-1 truncate">
                    {name}
                    {employer && <span className="text-muted-foreground"> · {employer}</span>}
                  </span>
                  <IconButton
                    icon={X}
                    size="sm"
                    label={t('common:removeNamed', 'Remove {{name}}', { name })}
                    onClick={() => setOthers(others.filter((other) => other.id !== id))}
                  />
                </li>
              )
            })}
          </ul>
        </section>
      )}
    </CreateDialog>
  )
}
