/*
 * Turns a registration status into a badge with a translated label, checking the known values one
 * after another.
 */
import { Check, Clock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/** Whether a workspace may send texts to the United States. */
export function A2pStatusBadge({ status }: { status: string | undefined }) {
  const { t } = useTranslation('phone')
  if (status === 'approved')
    return <StatusBadge status="approved" icon={Check} label={t('kycDialog.statusApproved', 'Registered')} />
  if (status === 'pending')
    return <StatusBadge status="pending" icon={Clock} label={t('kycDialog.statusPending', 'In carrier review')} />
  // Both values share one badge, as either way the label asks for a new submission.
  if (status === 'rejected' || status === 'failed')
    return <StatusBadge status="rejected" label={t('kycDialog.statusRejected', 'Rejected — resubmit')} />
  // Catches what is left, including undefined while no status has arrived.
  return <StatusBadge status="inactive" label={t('kycDialog.statusNone', 'Not registered')} />
}
