import { useTranslation } from '~/packages/core/languages/useTranslation'
import { approvalTypeLabel } from './approvalTypeLabel'

/** What somebody wants to do, in words. */
export function ApprovalType({ type }: { type: string }) {
  const { t } = useTranslation('essentials')
  const { key, english } = approvalTypeLabel(type)
  return t(key, english)
}
