import { BadgeCheck, Building2, CircleOff, Handshake, Moon, Telescope } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export type CompanyStatus = 'active' | 'prospect' | 'partner' | 'inactive' | 'churned'
export type CompanyStatusCounts = Record<'all' | CompanyStatus, number>

export const companyStatuses: States<CompanyStatus> = {
  active: { label: text('crm:companyStatus.active', 'Active'), icon: BadgeCheck, tone: 'green' },
  prospect: { label: text('crm:companyStatus.prospect', 'Prospect'), icon: Telescope, tone: 'purple' },
  partner: { label: text('crm:companyStatus.partner', 'Partner'), icon: Handshake, tone: 'teal' },
  inactive: { label: text('crm:companyStatus.inactive', 'Inactive'), icon: Moon, tone: 'neutral' },
  churned: { label: text('crm:companyStatus.churned', 'Churned'), icon: CircleOff, tone: 'orange' },
}
export const allCompanies = { label: text('crm:companyStatus.all', 'All'), icon: Building2 }

/** A company is active until somebody says otherwise. Undefined for a status of another system. */
export function companyStatus(stored: string | null): CompanyStatus | undefined {
  const status = stored || 'active'
  return (Object.keys(companyStatuses) as CompanyStatus[]).find((known) => known === status)
}

export const companyList: RecordList = {
  id: 'companies',
  name: text('crm:companies.title', 'Companies'),
  href: '/customers/companies',
  sort: '-created_at',
  filters: [
    { id: 'status', kind: 'choice', label: text('crm:status', 'Status') },
    { id: 'owner_id', kind: 'person', label: text('crm:owner', 'Owner') },
    { id: 'industry', kind: 'text', label: text('crm:industry', 'Industry') },
    { id: 'tags', kind: 'choice', isList: true, label: text('crm:tags', 'Tags') },
    { id: 'created', kind: 'days', isInstant: true, column: 'created_at', label: text('crm:created', 'Created') },
  ],
}
