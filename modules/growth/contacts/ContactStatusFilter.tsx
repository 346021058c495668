import { useTranslation } from 'react-i18next'
import { StatusPills } from '~/shared/ui/StatusPills'
import { allContacts, contactStatuses, type ContactStatus, type ContactStatusCounts } from './contacts'

type Props = {
  value: 'all' | ContactStatus
  onChange: (value: 'all' | ContactStatus) => void
  counts?: Partial<ContactStatusCounts>
}

export function ContactStatusFilter({ value, onChange, counts }: Props) {
  const { t } = useTranslation()
  const entries = Object.entries({ all: allContacts, ...contactStatuses }) as [Props['value'], typeof allContacts][]
  const pills = entries.map(([key, { label, ...look }]) => ({
    ...look,
    value: key,
    label: t(label.key, label.english),
  }))
  return (
    <StatusPills label={t('crm:status', 'Status')} pills={pills} value={value} onChange={onChange} counts={counts} />
  )
}
