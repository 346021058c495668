import { isAustralian } from '~/modules/people/payroll/isAustralian'
import { useStpFilings } from '~/modules/people/payroll/papers/useStpFilings'
import type { PayRun } from '~/modules/people/payroll/payrollData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/** Whether an Australian run was declared to the tax office. */
export function StpBadge({ run }: { run: PayRun }) {
  const { t } = useTranslation('payroll')
  const { latestByPayRun, isLoading } = useStpFilings()
  if (isLoading || !isAustralian(run.company) || !['approved', 'processing', 'paid'].includes(run.status)) return null
  const status = latestByPayRun.get(run.id)?.status
  if (!status) return <StatusBadge status="none" variant="neutral" label={t('stp.none', 'Not Filed')} />
  if (status === 'filed') return <StatusBadge status="filed" variant="green" label={t('stp.filed', 'Filed')} />
  if (status === 'failed') return <StatusBadge status="failed" variant="red" label={t('stp.hasFailed', 'Failed')} />
  return <StatusBadge status="pending" variant="blue" label={t('stp.queued', 'Declared — queued')} />
}
