import { CircleDashed, Target, Telescope, UserCheck, UserMinus, Users } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export type ContactStatus = 'new' | 'lead' | 'prospect' | 'customer' | 'churned'
export type ContactStatusCounts = Record<'all' | ContactStatus, number>

export const contactStatuses: States<ContactStatus> = {
  new: { label: text('crm:contactStatus.new', 'New'), icon: CircleDashed, tone: 'blue' },
  lead: { label: text('crm:contactStatus.lead', 'Lead'), icon: Target, tone: 'amber' },
  prospect: { label: text('crm:contactStatus.prospect', 'Prospect'), icon: Telescope, tone: 'purple' },
  customer: { label: text('crm:contactStatus.customer', 'Customer'), icon: UserCheck, tone: 'green' },
  churned: { label: text('crm:contactStatus.churned', 'Churned'), icon: UserMinus, tone: 'neutral' },
}
export const allContacts = { label: text('crm:contactStatus.all', 'All'), icon: Users }

/** Undefined for a status that another system has brought along. */
export function contactStatus(stored: string | null): ContactStatus | undefined {
  const status = stored || 'new'
  return (Object.keys(contactStatuses) as ContactStatus[]).find((known) => known === status)
}

export const contactList: RecordList = {
  id: 'contacts',
  name: text('crm:contacts.title', 'Contacts'),
  href: '/customers/contacts',
  sort: '-created_at',
  filters: [
    { id: 'status', kind: 'choice', label: text('crm:status', 'Status') },
    { id: 'owner_id', kind: 'person', label: text('crm:owner', 'Owner') },
    { id: 'company', kind: 'text', label: text('crm:company', 'Company') },
    { id: 'domain', kind: 'text', label: text('crm:companyDomain', 'Company domain') },
    {
      id: 'called',
      kind: 'choice',
      isSingle: true,
      label: text('crm:lastCall', 'Last call'),
      choices: [
        { value: '7', label: text('crm:within7Days', 'Within 7 days') },
        { value: '30', label: text('crm:within30Days', 'Within 30 days') },
        { value: '90', label: text('crm:within90Days', 'Within 90 days') },
      ],
    },
    { id: 'industry', kind: 'choice', label: text('crm:industry', 'Industry') },
    { id: 'country', kind: 'choice', label: text('crm:country', 'Country') },
    { id: 'source', kind: 'choice', label: text('crm:source', 'Source') },
    { id: 'tags', kind: 'choice', isList: true, label: text('crm:tags', 'Tags') },
    { id: 'lists', kind: 'lists', label: text('crm:lists', 'Segments') },
  ],
}
