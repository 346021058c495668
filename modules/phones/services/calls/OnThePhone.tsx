import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Person } from '~/shared/people/Person'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useActiveContactCall } from './useActiveContactCall'

/** Who is on the phone with a contact now, so that nobody else calls. */
export function OnThePhone({ contactId }: { contactId: string }) {
  const { t } = useTranslation('calls')
  const call = useActiveContactCall(contactId)
  if (!call) return null
  return (
    <span className="inline-flex items-center gap-1.5">
      <StatusBadge status="in_progress" label={t('phone.onThePhone', 'On the phone')} />
      {call.created_by && <Person id={call.created_by} isFaceOnly />}
    </span>
  )
}
