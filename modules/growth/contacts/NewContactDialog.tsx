import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { CompanyPicker } from '~/modules/growth/services/CompanyPicker'
import { contactAddress, contactName } from '~/modules/growth/services/contact'
import { companyOption } from '~/modules/growth/services/pickedCompany'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useStateOptions } from '~/shared/records/states'
import { AiSuggestionChip } from '~/shared/ui/AiSuggestionChip'
import type { Option } from '~/shared/ui/options'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { checkContactEmail } from './checkContactEmail'
import { contactStatuses, type ContactStatus } from './contacts'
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
  const statuses = useStateOptions(contactStatuses)
  const [form, setForm] = useState(emptyForm)
  const [company, setCompany] = useState(firstCompany)
  const [isTried, setTried] = useState(false)
  /** The address as it was when the field was last left. */
  const [leftEmail, setLeftEmail] = useState('')
  const check = useQuery(checkContactEmail(useWorkspaceId(), leftEmail))
  const found = leftEmail ? check.data : undefined

  const isNameless = ![form.first_name, form.last_name, form.email, form.phone].some((text) => text.trim())
  const field = (name: keyof Omit<typeof emptyForm, 'lead_status'>) => ({
    value: form[name],
    onChange: (value: string) => setForm((before) => ({ ...before, [name]: value })),
  })
  const startOver = () => {
    setForm({ ...emptyForm, lead_status: form.lead_status, lead_source: form.lead_source })
    setLeftEmail('')
    setTried(false)
  }
  async function save(id: string) {
    const texts = Object.entries(form).map(([name, value]) => [name, value.trim() || null])
    await create.mutateAsync({ ...Object.fromEntries(texts), id, first_name: form.first_name.trim(), company })
    onCreated?.()
  }

  return (
    <CreateDialog
      title={t('contacts.newTitle', 'New Contact')}
      action={t('contacts.create', 'Create contact')}
      onCreate={(id) => {
        setTried(true)
        return isNameless ? undefined : save(id)
      }}
      onAnother={startOver}
      onClose={onClose}
    >
      <TextField
        {...field('first_name')}
        label={t('firstName', 'First name')}
        autoComplete="off"
        problem={isTried && isNameless ? t('contacts.nameless', 'Enter a name, an email or a phone number') : undefined}
      />
      <TextField {...field('last_name')} label={t('lastName', 'Last name')} autoComplete="off" />
      <div className="grid content-start gap-1.5">
        <TextField
          {...field('email')}
          label={t('email', 'Email')}
          type="email"
          autoComplete="off"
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
      <TextField {...field('phone')} label={t('phone', 'Phone')} type="tel" autoComplete="off" />
      <div className="grid content-start gap-1.5">
        <CompanyPicker label={t('company', 'Company')} value={company} onChange={setCompany} />
        {found?.company && !company && (
          <AiSuggestionChip
            value={found.company.companyName}
            onApply={() =>
              setCompany(
                companyOption({ id: found.company!.companyId, name: found.company!.companyName, logo_url: null }),
              )
            }
          />
        )}
      </div>
      <TextField {...field('job_title')} label={t('jobTitle', 'Job title')} autoComplete="off" />
      <Select
        label={t('status', 'Status')}
        options={statuses}
        value={form.lead_status}
        onChange={(lead_status) => setForm((before) => ({ ...before, lead_status }))}
      />
      <TextField {...field('lead_source')} label={t('source', 'Source')} autoComplete="off" />
      <div className="sm:col-span-2">
        <Textarea {...field('notes')} label={t('notes', 'Notes')} />
      </div>
    </CreateDialog>
  )
}
