import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CompanyPicker } from '~/modules/growth/services/CompanyPicker'
import { ContactPicker } from '~/modules/growth/services/ContactPicker'
import { contactOption } from '~/modules/growth/services/findContacts'
import { pickedCompanyId } from '~/modules/growth/services/pickedCompany'
import { priorityNames, ticketPriorities, type TicketPriority } from '~/modules/support/services/ticket'
import { errorMessageOf } from '~/packages/db/backendError'
import type { NewRecordProps } from '~/shared/nav/feature'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useCaller } from '~/shared/records/useCaller'
import { FileDrop } from '~/shared/ui/FileDrop'
import type { Option } from '~/shared/ui/options'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { personFromText } from './requester'
import { storeAttachments } from './storeAttachments'
import { useAttachments } from './useAttachments'
import { useQuickCreateContact } from './useQuickCreateContact'
import { useSupportTicketMutations } from './useSupportTicketMutations'
import { useTicketCategories } from './useTicketCategories'

type Props = NewRecordProps & { contact?: Option; company?: Option }

export function NewTicketDialog({ onClose, onCreated, ...given }: Props) {
  const { t } = useTranslation('support')
  const caller = useCaller()
  const people = useWorkspacePeople()
  const categories = useTicketCategories()
  const { create } = useSupportTicketMutations()
  const newContact = useQuickCreateContact()
  const [contact, setContact] = useState<Option | null>(given.contact ?? null)
  const [company, setCompany] = useState<Option | null>(given.company ?? null)
  const [subject, setSubject] = useState('')
  const [description, setDescription] = useState('')
  const [priority, setPriority] = useState<TicketPriority>('medium')
  const [category, setCategory] = useState('general')
  const [assigned_to, setAssignee] = useState<string | null>(null)
  const { files, attach, detach, clear } = useAttachments()
  const [isTried, setTried] = useState(false)
  const isNameless = !subject.trim()

  const quickCreateDialogContact = (typed: string) => {
    const text = typed.trim()
    if (!text) {
      const title = t('i18n.typeANameOrEmailFirst', 'Type a name or email first, then click Create')
      return showToast({ kind: 'info', title })
    }
    newContact.mutate(personFromText(text), {
      onSuccess: (made) => {
        setContact(contactOption(made))
        showToast({ title: t('i18n.contactCreated', 'Contact "{{name}}" created', { name: text }) })
      },
      onError: (error) => {
        const title = t('i18n.failedToCreateContact', 'Failed to create contact: {{error}}', {
          error: errorMessageOf(error),
        })
        showToast({ kind: 'error', title })
      },
    })
  }
  async function save(id: string) {
    const { workspaceId } = caller()
    const ticket = { subject: subject.trim(), description: description.trim() || null, priority, category, assigned_to }
    await create.mutateAsync({
      ...ticket,
      id,
      status: 'new',
      channel: 'manual',
      contact_id: contact?.value ?? null,
      company_id: await pickedCompanyId(company, caller()),
      attachments: await storeAttachments(files, workspaceId, id),
    })
    showToast({ title: t('i18n.ticketCreatedSuccessfully', 'Ticket created successfully'), duration: 2000 })
    onCreated?.()
  }

  return (
    <CreateDialog
      title={t('newTicket', 'New Ticket')}
      action={t('createTicket', 'Create ticket')}
      onCreate={(id) => {
        setTried(true)
        return isNameless ? undefined : save(id)
      }}
      onAnother={() => {
        setSubject('')
        setDescription('')
        clear()
        setTried(false)
      }}
      onClose={onClose}
    >
      <ContactPicker
        label={t('requester', 'Requester')}
        help={t('requesterHelp', 'Without one the ticket is yours')}
        value={contact}
        onChange={setContact}
        onCreate={quickCreateDialogContact}
        companyId={company?.value}
        onCompany={setCompany}
      />
      <CompanyPicker label={t('company', 'Company')} value={company} onChange={setCompany} />
      <div className="sm:col-span-2">
        <TextField
          label={t('ticketBoard.subject', 'Subject')}
          required
          autoComplete="off"
          value={subject}
          onChange={setSubject}
          problem={isTried && isNameless ? t('nameless', 'Say in a few words what it is about') : undefined}
        />
      </div>
      <div className="sm:col-span-2">
        <Textarea
          label={t('ticketBoard.description', 'Description')}
          value={description}
          onChange={setDescription}
          rows={4}
        />
      </div>
      <Select
        label={t('ticketBoard.priority', 'Priority')}
        options={priorityNames.map((value) => ({
          value,
          label: t(ticketPriorities[value].label.key, ticketPriorities[value].label.english),
          tone: ticketPriorities[value].tone,
        }))}
        value={priority}
        onChange={setPriority}
      />
      <Select
        label={t('ticketBoard.category', 'Category')}
        options={categories}
        value={category}
        onChange={setCategory}
      />
      <PersonPicker label={t('assignee', 'Assignee')} people={people} value={assigned_to} onChange={setAssignee} />
      <div className="sm:col-span-2">
        <FileDrop
          label={t('photos', 'Photos and files')}
          multiple
          onFiles={attach}
          uploads={files.map(({ name }, index) => ({ id: String(index), name }))}
          onRemove={(id) => detach(Number(id))}
        />
      </div>
    </CreateDialog>
  )
}
