import { useTranslation } from 'react-i18next'
import { approvalTypeLabel } from './approvals'

/** What somebody wants to do, in words. */
export function ApprovalType({ type }: { type: string }) {
  const { t } = useTranslation('essentials')
  const { key, english } = approvalTypeLabel(type)
  return t(key, english)
}
