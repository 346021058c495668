import { useTranslation } from '~/packages/core/languages/useTranslation'
import { approvalSubject, type Approval } from './approvals'

/** Why somebody asks, in their own words. */
export function ApprovalMessage({ approval }: { approval: Approval }) {
  const { t } = useTranslation('common')
  const { message } = approval
  if (!message || message === approvalSubject(approval)) return null
  return (
    <section aria-label={t('approval.why', 'Why')} className="mb-5 text-lg wrap-anywhere whitespace-pre-line">
      {message}
    </section>
  )
}
