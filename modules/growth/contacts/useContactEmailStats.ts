import { useEntityActivitiesByType } from '~/modules/growth/services/useCrmActivities'
import { emailEventOf, emailStats, type EmailStats } from './emailStats'

const mails = [
  'email',
  'email_outbound_sent',
  'email_inbound_received',
  'email_opened',
  'email_clicked',
  'email_bounced',
]

export function useContactEmailStats(contactId: string): EmailStats {
  const { data = [] } = useEntityActivitiesByType(mails, { contactId })
  const events = data.map(emailEventOf)
  return emailStats(events.toSorted((one, other) => Date.parse(other.createdAt) - Date.parse(one.createdAt)))
}
