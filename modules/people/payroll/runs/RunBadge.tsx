import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import { runTypes, stateOf } from '~/modules/people/payroll/payroll'

/** How a run stands, and what kind it is outside the cycle. */
export function RunBadge({ run: { status, run_type } }: { run: { status: string; run_type: string | null } }) {
  const { t } = useTranslation('payroll')
  const { label, tone } = stateOf(status)
  const type = runTypes[run_type ?? '']
  return (
    <span className="flex items-center gap-2">
      <StatusBadge status={status} label={t(label.key, label.english)} variant={tone} />
      {type && <Tag color="purple">{t(type.key, type.english)}</Tag>}
    </span>
  )
}
